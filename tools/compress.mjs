// node tools/compress.mjs FILES...: puts a smaller one beside each, FILE.br, which servers send in its place.
import {readFileSync, writeFileSync} from 'node:fs';
import {brotliCompressSync} from 'node:zlib';

for (const file of process.argv.slice(2)) writeFileSync(`${file}.br`, brotliCompressSync(readFileSync(file)));
