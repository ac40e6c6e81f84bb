-- Lets in whoever wants to join. Older clans say so when they next change.
ALTER TABLE clans ADD COLUMN takes_all INTEGER NOT NULL DEFAULT 0;

CREATE INDEX clans_that_take_all ON clans (language, takes_all, score);
