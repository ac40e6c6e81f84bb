using Backend.Storage;
using Game.Account;

namespace Backend.Leagues;

/// <summary>Everybody's trophies, and those of everybody's characters, in order.</summary>
internal sealed class Rankings(Database database)
{
    /// <summary>Brings a player to where he belongs; to be called whenever his trophies or his country change.</summary>
    public void Update(PlayerAccount account)
    {
        var player = account.Player.Data;
        Update(player.Id, "", player.Locale, player.Trophies);
        foreach (var character in account.Inventory.Data.Characters.Where(static character => character.IsUnlocked))
            Update(player.Id, character.Id, player.Locale, character.Trophies);
    }

    public void Remove(string playerId) => database.Change("DELETE FROM rankings WHERE player = ?1", playerId);

    /// <param name="character">Whose trophies count; empty for those of the players.</param>
    /// <param name="country">Empty for the whole world.</param>
    public List<(string PlayerId, int Trophies)> FindBest(string character, string country, int first, int count) =>
        country.Length == 0
            ? database.Read("SELECT player, trophies FROM rankings WHERE character = ?1 ORDER BY trophies DESC LIMIT ?2 OFFSET ?3", static row => (row.GetString(0), Bound(row.GetInt64(1))), character, count, first)
            : database.Read(
                "SELECT player, trophies FROM rankings WHERE country = ?4 AND character = ?1 ORDER BY trophies DESC LIMIT ?2 OFFSET ?3",
                static row => (row.GetString(0), Bound(row.GetInt64(1))), character, count, first, country);

    /// <summary>The trophies with which a player takes part; none when he does not.</summary>
    public int? FindTrophies(string playerId, string character) =>
        database.Find("SELECT trophies FROM rankings WHERE player = ?1 AND character = ?2", playerId, character) is long trophies ? Bound(trophies) : null;

    /// <summary>The place of whoever has so many trophies, from 1.</summary>
    public int FindPlace(int trophies, string character, string country) => 1 + (int)(long)(country.Length == 0
        ? database.Find("SELECT COUNT(*) FROM rankings WHERE character = ?1 AND trophies > ?2", character, trophies)!
        : database.Find("SELECT COUNT(*) FROM rankings WHERE country = ?3 AND character = ?1 AND trophies > ?2", character, trophies, country)!);

    /// <summary>Accounts have room for more trophies than the messages that show them.</summary>
    private static int Bound(long trophies) => (int)Math.Min(trophies, int.MaxValue);

    private void Update(string playerId, string character, string country, uint trophies) => database.Change(
        "INSERT INTO rankings VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET country = excluded.country, trophies = excluded.trophies WHERE country != excluded.country OR trophies != excluded.trophies",
        playerId, character, country, (long)trophies);
}
