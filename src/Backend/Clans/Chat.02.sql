-- Whoever deletes his account is found in what all clans have said.
CREATE INDEX chat_by_requestor ON chat (message ->> '$.requestor.publicID');

CREATE INDEX chat_by_target ON chat (message ->> '$.target.publicID');
