using Backend.Storage;
using Game.Account;

namespace Backend.Leagues;

/// <summary>Ranks players and their characters by trophies.</summary>
internal sealed class Rankings(Database database)
{
    private const string World = "*";

    /// <summary>Updates a player's entries. Call this whenever trophies or country change.</summary>
    public void Update(PlayerAccount account)
    {
        var player = account.Player.Data;
        Update(player.Id, "", player.Locale, player.Trophies);
        foreach (var character in account.Inventory.Data.Characters.Where(static character => character.IsUnlocked))
            Update(player.Id, character.Id, player.Locale, character.Trophies);
    }

    public void Remove(string playerId) => database.Change("DELETE FROM rankings WHERE player = ?1", playerId);

    /// <param name="character">The character to rank; empty for the players themselves.</param>
    /// <param name="country">Empty for the whole world.</param>
    public List<(string PlayerId, int Trophies)> FindBest(string character, string country, int first, int count) =>
        country.Length == 0
            ? database.Read("SELECT player, trophies FROM rankings WHERE character = ?1 ORDER BY trophies DESC LIMIT ?2 OFFSET ?3", static row => (row.GetString(0), Bound(row.GetInt64(1))), character, count, first)
            : database.Read(
                "SELECT player, trophies FROM rankings WHERE country = ?4 AND character = ?1 ORDER BY trophies DESC LIMIT ?2 OFFSET ?3",
                static row => (row.GetString(0), Bound(row.GetInt64(1))), character, count, first, country);

    /// <summary>The trophies with which a player is ranked; null if the player is not.</summary>
    public int? FindTrophies(string playerId, string character) =>
        database.Find("SELECT trophies FROM rankings WHERE player = ?1 AND character = ?2", playerId, character) is long trophies ? Bound(trophies) : null;

    /// <summary>The rank that a number of trophies would have, from 1.</summary>
    public int FindPlace(int trophies, string character, string country) => 1 + (int)(long)database.Find(
        "SELECT COALESCE(SUM(players), 0) FROM ranking_counts WHERE character = ?1 AND country = ?2 AND trophies > ?3", character, country.Length == 0 ? World : country, trophies)!;

    /// <summary>Limits trophies to the range of the messages that show them, which is smaller than that of accounts.</summary>
    private static int Bound(long trophies) => (int)Math.Min(trophies, int.MaxValue);

    private void Update(string playerId, string character, string country, uint trophies) => database.Change(
        "INSERT INTO rankings VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET country = excluded.country, trophies = excluded.trophies WHERE country != excluded.country OR trophies != excluded.trophies",
        playerId, character, country, (long)trophies);
}
