/*
 * Runs the embedded SQL scripts that a database file has not had yet and records their names in
 * the same transaction, as part of opening a Database.
 */
namespace Backend.Storage;

/// <summary>Migrations: bring files of earlier versions up to date, table by table.</summary>
internal static class DatabaseSteps
{
    private const string Extension = ".sql";

    public static void Take(Database database)
    {
        // Takes the write lock before steps is read, so two processes cannot both run a script.
        database.Change("BEGIN IMMEDIATE");
        database.Change("CREATE TABLE IF NOT EXISTS steps (name TEXT PRIMARY KEY) WITHOUT ROWID");
        var taken = database.Read("SELECT name FROM steps", static row => row.GetString(0)).ToHashSet();
        var assembly = typeof(DatabaseSteps).Assembly;
        // Clans.01.sql sorts before Clans.02.sql. Renaming a script that has run makes its old
        // name unknown below.
        string[] known = [.. assembly.GetManifestResourceNames().Where(static name => name.EndsWith(Extension, StringComparison.Ordinal)).Order(StringComparer.Ordinal)];
        if (taken.Except(known).FirstOrDefault() is { } unknown)
            throw new DatabaseException($"A newer version of this program has changed the accounts ({unknown}). This one needs a backup from before that.") { IsLasting = true };

        foreach (var name in known.Where(name => !taken.Contains(name)))
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            database.Run(reader.ReadToEnd());
            database.Change("INSERT INTO steps VALUES (?1)", name);
        }

        // If a script throws earlier, the constructor closes the connection, which rolls back
        // every step.
        database.Change("COMMIT");
    }
}
