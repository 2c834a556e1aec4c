// node tools/pack.mjs PACK FILES_AND_FOLDERS...: puts files into one, as Resources.js reads it.
import {readFileSync, readdirSync, statSync, writeFileSync} from 'node:fs';
import {basename, join} from 'node:path';

const filesIn = (place, name) => !statSync(place).isDirectory() ? [[name, readFileSync(place)]] :
    readdirSync(place).sort().flatMap((inside) => filesIn(join(place, inside), `${name}/${inside}`));

const [pack, ...places] = process.argv.slice(2);
const files = places.flatMap((place) => filesIn(place, basename(place))).filter(([name]) => !name.endsWith('.md'));
const lengths = Object.fromEntries(files.map(([name, bytes]) => [name, bytes.length]));
writeFileSync(pack, Buffer.concat([Buffer.from(`${JSON.stringify(lengths)}\n`), ...files.map(([, bytes]) => bytes)]));
