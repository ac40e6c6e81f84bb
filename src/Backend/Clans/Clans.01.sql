CREATE TABLE clans (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL, -- in lower case
  language TEXT NOT NULL,
  score INTEGER NOT NULL, -- the sum of all members' trophies
  size INTEGER NOT NULL,
  required_score INTEGER NOT NULL,
  is_open INTEGER NOT NULL, -- 1 if players can apply
  data BLOB NOT NULL
);

CREATE INDEX clans_by_score ON clans (score);

CREATE INDEX clans_by_language ON clans (language, score);
