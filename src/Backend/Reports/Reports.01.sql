CREATE TABLE reports (
  key INTEGER PRIMARY KEY,
  sent_at INTEGER NOT NULL, -- Unix seconds
  claimant TEXT NOT NULL,
  defendant TEXT NOT NULL,
  reason TEXT NOT NULL,
  message TEXT NOT NULL,
  quote TEXT NOT NULL, -- the reported words, as sent by the claimant's client
  source TEXT NOT NULL -- the place in the game, such as the clan chat
);

CREATE INDEX reports_by_claimant ON reports (claimant, sent_at);
