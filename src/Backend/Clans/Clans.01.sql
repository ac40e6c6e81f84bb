CREATE TABLE clans (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL, -- in lower case
  language TEXT NOT NULL,
  score INTEGER NOT NULL, -- the trophies of all members
  size INTEGER NOT NULL,
  required_score INTEGER NOT NULL,
  is_open INTEGER NOT NULL, -- takes applications
  data BLOB NOT NULL
);

CREATE INDEX clans_by_score ON clans (score);

CREATE INDEX clans_by_language ON clans (language, score);
