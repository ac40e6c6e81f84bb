namespace Game.Account.Clans;

/// <summary>The names of clans and players in the chat's MQTT protocol.</summary>
public static class ChatAddress
{
    private const string Prefix = "vennor";
    private const string Rooms = $"chat/{Prefix}/room/clan/";
    private const string Users = $"{Prefix}:";

    /// <summary>The topic of a clan.</summary>
    public static string OfClan(string clanId) => Rooms + clanId;

    /// <summary>The id of the clan to which a topic belongs; null for other topics.</summary>
    public static string? FindClan(string topic) => topic.StartsWith(Rooms, StringComparison.Ordinal) ? topic[Rooms.Length..] : null;

    /// <summary>A player's MQTT user name and client id.</summary>
    public static string OfPlayer(string playerId) => Users + playerId;

    public static string? FindPlayer(string user) => user.StartsWith(Users, StringComparison.Ordinal) ? user[Users.Length..] : null;
}
