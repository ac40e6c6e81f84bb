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
        get => Store.GetString($"{Env}_accessToken");
        set => Store.SetString($"{Env}_accessToken", value);
    }

    public string PublicId
    {
        get => Store.GetString($"{Env}_publicId");
        set => Store.SetString($"{Env}_publicId", value);
    }

    /// <summary>A server has given the player an account.</summary>
    public bool HasServerAccount => AccessToken is not ("" or NotLinked or OnlyHere);

    public void Save(string accessToken, string publicId) => (AccessToken, PublicId) = (accessToken, publicId);

    public void Reset() => Save("", "");

    /// <summary>Lets somebody in whom the publisher knows, and who finds here what he had. The first one takes over what was there before.</summary>
    /// <returns>Whether somebody else was here.</returns>
    public bool Admit(string userId)
    {
        var before = Store.GetString($"{Env}_userId");
        if (before == userId)
            return false;

        Store.SetString($"{Env}_userId", userId);
        if (before.Length == 0)
            return false;

        Store.SetString($"{Env}_accessToken/{before}", AccessToken);
        Store.SetString($"{Env}_publicId/{before}", PublicId);
        Save(Store.GetString($"{Env}_accessToken/{userId}"), Store.GetString($"{Env}_publicId/{userId}"));
        Backup.Reset();
        return true;
    }

    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
