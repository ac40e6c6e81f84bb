CREATE INDEX event_scores_of_players ON event_scores (player);
