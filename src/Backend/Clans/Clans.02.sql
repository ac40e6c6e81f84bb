-- 1 if players can join without an application. For existing clans, the value is set at their next change.
ALTER TABLE clans ADD COLUMN takes_all INTEGER NOT NULL DEFAULT 0;

CREATE INDEX clans_that_take_all ON clans (language, takes_all, score);
