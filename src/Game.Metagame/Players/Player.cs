using Game.Match.Network;
using Game.Platform.Preferences;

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
        get => Store.GetString($"{Env}_accessToken{Owner}");
        set => Store.SetString($"{Env}_accessToken{Owner}", value);
    }

    public string PublicId
    {
        get => Store.GetString($"{Env}_publicId{Owner}");
        set => Store.SetString($"{Env}_publicId{Owner}", value);
    }

    /// <summary>Whom the publisher knows the player as; empty where nobody has asked.</summary>
    private string UserId
    {
        get => Store.GetString($"{Env}_userId");
        set => Store.SetString($"{Env}_userId", value);
    }

    private string FirstUserKey => $"{Env}_firstUserId";

    /// <summary>Ends the names under which the record of all but the first player is kept.</summary>
    private string Owner => UserId is { Length: > 0 } user && user != Store.GetString(FirstUserKey) ? $"/{user}" : "";

    /// <summary>A server has given the player an account.</summary>
    public bool HasServerAccount => AccessToken is not ("" or NotLinked or OnlyHere);

    public void Save(string accessToken, string publicId) => (AccessToken, PublicId) = (accessToken, publicId);

    public void Reset() => Save("", "");

    /// <summary>Lets somebody in whom the publisher knows, and who finds here what he had. The first one takes over what was there before.</summary>
    /// <returns>Whether somebody else was here.</returns>
    public bool Admit(string userId)
    {
        var before = UserId;
        if (before == userId)
            return false;

        if (before.Length == 0)
            Store.SetString(FirstUserKey, userId);
        else
            Backup.Reset();

        // The program may end at any moment: with this one word, everything is that of the other.
        UserId = userId;
        return before.Length > 0;
    }

    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
