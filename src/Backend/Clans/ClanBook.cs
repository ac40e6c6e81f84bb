using System.Text;
using System.Text.Json;
using Backend.Storage;
using Google.Protobuf;

namespace Backend.Clans;

/// <summary>Stores, finds and ranks the clans.</summary>
internal sealed class ClanBook(Transaction transaction)
{
    private const int PageSize = 20;

    private readonly Database _database = transaction.Database;

    public ClanRecord? Find(string clanId) => Read("SELECT data, score FROM clans WHERE id = ?1", clanId) is [var clan] ? clan : null;

    /// <summary>The clan of a player; null without one.</summary>
    public ClanRecord? FindOf(Participant player) => player.Account.Clan.Data.Id is { Length: > 0 } clanId ? Find(clanId) : null;

    /// <summary>Saves a clan, or deletes it if it has no members left.</summary>
    public void Save(ClanRecord clan)
    {
        if (clan.Members.Count > 0)
        {
            Add(clan);
            return;
        }

        _database.Change("DELETE FROM clans WHERE id = ?1", clan.Id);
        new ClanChat(transaction).Remove(clan.Id);
    }

    /// <summary>Saves a clan, also one without members.</summary>
    public void Add(ClanRecord clan)
    {
        clan.Score = clan.Members.Sum(static member => member.Trophies);
        _database.Change(
            "INSERT OR REPLACE INTO clans (id, name, language, score, size, required_score, is_open, takes_all, data) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9)",
            clan.Id, clan.Name.ToLowerInvariant(), clan.Language, clan.Score, clan.Members.Count, clan.RequiredScore, clan.AllowApplication ? 1 : 0, clan is { AllowApplication: true, AutoApprove: true } ? 1 : 0,
            clan.ToByteArray());
    }

    public List<ClanRecord> Search(string name) =>
        Read("SELECT data, score FROM clans WHERE instr(name, ?1) > 0 ORDER BY score DESC LIMIT ?2", name.ToLowerInvariant(), PageSize);

    /// <summary>Finds clans that a player could join: first those that accept at once, then those that require an application.</summary>
    /// <param name="languages">The player's languages; empty for any.</param>
    public List<ClanRecord> Recommend(IReadOnlyCollection<string> languages, int trophies, int capacity) =>
        [.. FindRoom(languages, trophies, capacity, takesAll: true, PageSize), .. FindRoom(languages, trophies, capacity, takesAll: false, PageSize / 2)];

    /// <summary>Finds clans with free places that accept a player at once or by application, highest score first.</summary>
    public List<ClanRecord> FindRoom(IReadOnlyCollection<string> languages, int trophies, int capacity, bool takesAll, int count) => Read(
        "SELECT data, score FROM clans WHERE (?1 = '[]' OR language IN (SELECT value FROM json_each(?1))) AND is_open AND takes_all = ?5 AND required_score <= ?2 AND size < ?3 ORDER BY score DESC LIMIT ?4",
        JsonSerializer.Serialize(languages), trophies, capacity, count, takesAll ? 1 : 0);

    public bool Has(string name) => _database.Find("SELECT 1 FROM clans WHERE name = ?1", name.ToLowerInvariant()) != null;

    public List<ClanRecord> FindBest(int first, int count) => Read("SELECT data, score FROM clans WHERE size > 0 ORDER BY score DESC LIMIT ?2 OFFSET ?1", first, count);

    /// <summary>Finds all clans that know a player, such as those to which the player has applied. Reads every clan.</summary>
    public List<ClanRecord> FindTraces(string playerId) => Read("SELECT data, score FROM clans WHERE instr(data, ?1) > 0", Encoding.UTF8.GetBytes(playerId));

    /// <summary>The rank of a score among all clans, from 1.</summary>
    public int FindPlace(int score) => 1 + (int)(long)_database.Find("SELECT COUNT(*) FROM clans WHERE score > ?1", score)!;

    private List<ClanRecord> Read(string query, params object[] values) => _database.Read(query, Read, values);

    private static ClanRecord Read(Statement row)
    {
        var clan = ClanRecord.Parser.ParseFrom(row.GetBytes(0));
        clan.Score = row.GetInt32(1);
        return clan;
    }
}
