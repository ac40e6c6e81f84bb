namespace Game.Account.Clans;

/// <summary>How clans and players are called by the chat's broker.</summary>
public static class ChatAddress
{
    private const string Prefix = "vennor";
    private const string Rooms = $"chat/{Prefix}/room/clan/";
    private const string Users = $"{Prefix}:";

    /// <summary>The topic of a clan.</summary>
    public static string OfClan(string clanId) => Rooms + clanId;

    /// <summary>Whose topic it is; none when it is no clan's.</summary>
    public static string? FindClan(string topic) => topic.StartsWith(Rooms, StringComparison.Ordinal) ? topic[Rooms.Length..] : null;

    /// <summary>A player's name and client id.</summary>
    public static string OfPlayer(string playerId) => Users + playerId;

    public static string? FindPlayer(string user) => user.StartsWith(Users, StringComparison.Ordinal) ? user[Users.Length..] : null;
}
