CREATE TABLE due_results (
  match TEXT NOT NULL,
  player TEXT NOT NULL,
  since INTEGER NOT NULL, -- Unix seconds
  PRIMARY KEY (match, player)
) WITHOUT ROWID;

CREATE INDEX due_results_by_age ON due_results (since);
