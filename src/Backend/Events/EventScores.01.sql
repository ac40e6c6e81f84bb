CREATE TABLE event_scores (
  event TEXT NOT NULL,
  player TEXT NOT NULL,
  score INTEGER NOT NULL,
  ends_at INTEGER NOT NULL, -- Unix seconds
  PRIMARY KEY (event, player)
) WITHOUT ROWID;

CREATE INDEX event_scores_in_order ON event_scores (event, score);
