-- Names can be searched without reading whole clans.
CREATE INDEX clans_by_score_and_name ON clans (score, name);

DROP INDEX clans_by_score;
