// The files behind Resources. The page gets them in packs: those that it names in Module.awaited before the program
// begins, the other letters before its first turn, the sounds at any time. A pack is a line with names and lengths, then
// one file after the other.
mergeInto(LibraryManager.library, {
  $resources__postset: 'resources.load();',
  $resources: {
    files: {},  // by path
    complete: false,

    letters: null,  // a promise

    load: function() {
      const LETTERS = 'letters.data';
      const awaited = Module['awaited'];
      for (const pack of awaited) {
        addRunDependency(pack);
        resources.fetch(pack).then(() => removeRunDependency(pack));
      }
      addOnInit(() => {
        resources.letters = awaited.includes(LETTERS) ? Promise.resolve() : resources.fetch(LETTERS);
        const done = () => { resources.complete = true; };
        resources.letters.then(() => resources.fetch('sounds.data')).then(done, done);  // without them it is silent
      });
    },

    fetch: (pack) => fetch(pack).then((reply) => {
      if (!reply.ok) throw new Error(pack + ': ' + reply.status);
      return reply.arrayBuffer();
    }).then((bytes) => resources.unpack(new Uint8Array(bytes))),

    unpack: function(pack) {
      let at = pack.indexOf(10) + 1;
      const lengths = JSON.parse(UTF8ArrayToString(pack, 0, at));
      for (const path of Object.keys(lengths)) {
        resources.files[path] = pack.subarray(at, at += lengths[path]);
      }
    },
  },

  resourceSize__deps: ['$resources'],
  resourceSize: function(path) {
    const file = resources.files[UTF8ToString(path)];
    return file ? file.length : -1;
  },
  resourceRead__deps: ['$resources'],
  resourceRead: function(path, to) {
    HEAPU8.set(resources.files[UTF8ToString(path)], to);
  },
  resourcesComplete__deps: ['$resources'],
  resourcesComplete: function() {
    return resources.complete;
  },
});
