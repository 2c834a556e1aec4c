// The files behind Resources. The page gets them in two packs, the sounds while the program begins. A pack is a line with
// names and lengths, then one file after the other.
mergeInto(LibraryManager.library, {
  $resources__postset: 'resources.load();',
  $resources: {
    files: {},  // by path
    complete: false,

    load: function() {
      const FIRST = 'resources.data';
      addRunDependency(FIRST);
      resources.fetch(FIRST).then(() => removeRunDependency(FIRST));
      addOnInit(() => {
        const done = () => { resources.complete = true; };
        resources.fetch('sounds.data').then(done, done);  // without them the program is silent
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
