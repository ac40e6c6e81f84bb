CREATE INDEX event_scores_by_end ON event_scores (ends_at);
