CREATE TABLE chat (
  key INTEGER PRIMARY KEY,
  clan TEXT NOT NULL,
  message TEXT NOT NULL
);

CREATE INDEX chat_by_clan ON chat (clan, key);
