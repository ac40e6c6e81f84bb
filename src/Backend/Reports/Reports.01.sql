CREATE TABLE reports (
  key INTEGER PRIMARY KEY,
  sent_at INTEGER NOT NULL, -- Unix seconds
  claimant TEXT NOT NULL,
  defendant TEXT NOT NULL,
  reason TEXT NOT NULL,
  message TEXT NOT NULL,
  quote TEXT NOT NULL, -- what the defendant has said, as the claimant tells it
  source TEXT NOT NULL -- where in the game
);

CREATE INDEX reports_by_claimant ON reports (claimant, sent_at);
