CREATE INDEX reports_by_defendant ON reports (defendant);
