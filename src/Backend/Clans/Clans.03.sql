-- A search compares names in this index, and reads the data of matching clans only.
CREATE INDEX clans_by_score_and_name ON clans (score, name);

DROP INDEX clans_by_score;
