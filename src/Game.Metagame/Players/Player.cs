using Game.Match.Network;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>What this device's player shows to a server. Each server has a record of its own here.</summary>
public sealed partial class Player : IPlayerCredentials
{
    /// <summary>The access token of a player who has begun without a server, and whom none knows yet.</summary>
    public const string NotLinked = "Link-Stamp";

    /// <summary>The access token of a player who is still in the tutorial, and needs no server for it.</summary>
    public const string OnlyHere = "Home-Ticket";

    public Player(string env)
    {
        Env = env;
        Backup = new PlayerBackup(this);
    }

    [Dependency] private static partial ProtectedPreferences Store { get; }

    /// <summary>The server's address.</summary>
    public string Env { get; }

    public PlayerBackup Backup { get; }

    public string AccessToken
    {
        get => Store.GetString(KeyOf("accessToken"));
        set => Store.SetString(KeyOf("accessToken"), value);
    }

    public string PublicId
    {
        get => Store.GetString(KeyOf("publicId"));
        set => Store.SetString(KeyOf("publicId"), value);
    }

    /// <summary>Whom the publisher knows the player as; empty for guests.</summary>
    public string UserId
    {
        get => Store.GetString($"{Env}_userId");
        private set => Store.SetString($"{Env}_userId", value);
    }

    /// <summary>Tells the server that the publisher has let the player in before; empty where it does not ask the publisher.</summary>
    public string ChinaUserToken
    {
        get => Store.GetString(KeyOf("chinaUserToken"));
        private set => Store.SetString(KeyOf("chinaUserToken"), value);
    }

    private string FirstUserKey => $"{Env}_firstUserId";

    /// <summary>Ends the names under which the record of all is kept but guests, and the one who has taken over theirs.</summary>
    private string Owner => UserId is { Length: > 0 } user && user != Store.GetString(FirstUserKey) ? $"/{user}" : "";

    /// <summary>The player has no account yet, and has not finished learning the game.</summary>
    public bool IsBeginner => AccessToken is "" or OnlyHere;

    /// <summary>A server has given the player an account.</summary>
    public bool HasServerAccount => AccessToken is not ("" or NotLinked or OnlyHere);

    public void Save(string accessToken, string publicId) => (AccessToken, PublicId) = (accessToken, publicId);

    public void Reset() => Save("", "");

    /// <summary>Lets somebody in whom the publisher knows, and who finds here what he had. The first one who has nothing takes over what a guest has left.</summary>
    /// <param name="found">What the server knows of him. Whoever has no account there keeps what he has begun here.</param>
    public void Admit(string userId, ChinaLoginAnswer found)
    {
        if (UserId.Length > 0 && UserId != userId)
            Backup.Reset();

        // The program may end at any moment: with this one word, everything is that of the other.
        UserId = userId;
        if (AccessToken.Length + found.AccessToken.Length + Store.GetString(FirstUserKey).Length == 0)
            Store.SetString(FirstUserKey, userId);

        ChinaUserToken = found.ChinaUserToken;
        if (found.AccessToken.Length > 0)
            AccessToken = found.AccessToken;
    }

    /// <summary>Names what is kept for this player alone.</summary>
    internal string KeyOf(string thing) => $"{Env}_{thing}{Owner}";

    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
