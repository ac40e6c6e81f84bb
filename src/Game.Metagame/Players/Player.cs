using Game.Account.Connection;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Players;

/// <summary>What this device's player shows to a server. Each server has a record of its own here.</summary>
public sealed partial class Player : IPlayerCredentials, IPreferenceOwner
{
    /// <summary>The access token of a player who has begun without a server, and whom none knows yet.</summary>
    public const string NotLinked = "Link-Stamp";

    /// <summary>The access token of a player who is still in the tutorial, and needs no server for it.</summary>
    public const string OnlyHere = "Home-Ticket";

    private const string Token = "accessToken";

    public Player(string env)
    {
        Env = env;
        Backup = new PlayerBackup(this);
    }

    [Dependency] private static partial ProtectedPreferences Store { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>The server's address.</summary>
    public string Env { get; }

    public PlayerBackup Backup { get; }

    public string AccessToken
    {
        get => Store.GetString(KeyOf(Token));
        set => Store.SetString(KeyOf(Token), value);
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

    /// <inheritdoc/>
    public string Prefix { get; private set; } = "";

    private string FirstUserKey => $"{Env}_firstUserId";

    /// <summary>Ends the names under which the record of all is kept but guests, and the one who has taken over theirs.</summary>
    private string Owner => UserId is { Length: > 0 } user && user != Store.GetString(FirstUserKey) ? $"/{user}" : "";

    /// <summary>The player has no account yet, and has not finished learning the game.</summary>
    public bool IsBeginner => AccessToken is "" or OnlyHere;

    /// <summary>A server has given the player an account.</summary>
    public bool HasServerAccount => IsOfServer(AccessToken);

    /// <summary>Some server has given an account to whoever plays on this device.</summary>
    public static bool HasAccounts => Store.Keys.Any(static key => IsTokenKey(key) && IsOfServer(Store.GetString(key)));

    /// <summary>From now on, this program goes by what it knows of this player.</summary>
    public void Enter()
    {
        // A device may have known several before they had names of their own.
        if (PlayerPreferences.FirstAccount.Length == 0)
            PlayerPreferences.FirstAccount = Store.Keys.FirstOrDefault(IsTokenKey) ?? KeyOf(Token);

        FindPrefix();
        Runtime.Current.Set(this);
        Runtime.Current.Set<IPreferenceOwner>(this);
    }

    /// <summary>Forgets his account, and all that he has seen and reached with it.</summary>
    public void Forget()
    {
        Analytics.Counters.Clear();
        Reset();
        Backup.Reset();
        Backup.WasRecovered = false;
        LocalTutorialPlayer.ResetPlayer(this);
        PlayerPreferences.ForgetPlayer();
    }

    public void Save(string accessToken, string publicId) => (AccessToken, PublicId) = (accessToken, publicId);

    /// <summary>Takes what a server has answered to his login. It may be another account than before.</summary>
    /// <remarks>
    /// Only where he has deleted his own is the old one over. A server that began anew, or could not open its accounts for a day,
    /// may have it again tomorrow; until then, this program keeps what it knows of him.
    /// </remarks>
    public void Accept(string accessToken, string publicId)
    {
        if (HasServerAccount && PublicId.Length > 0 && PublicId != publicId)
        {
            if (PlayerPreferences.IsLeaving)
                Forget();
            else
                PlayerPreferences.PutAside(PublicId);
        }

        PlayerPreferences.IsLeaving = false;
        PlayerPreferences.TakeBack(publicId);
        Save(accessToken, publicId);
    }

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

        FindPrefix();
    }

    /// <summary>Names what is kept for this player alone.</summary>
    internal string KeyOf(string thing) => $"{Env}_{thing}{Owner}";

    private static bool IsOfServer(string token) => token is not ("" or NotLinked or OnlyHere);

    private static bool IsTokenKey(string key) => key.Contains($"_{Token}", StringComparison.Ordinal) && !key.StartsWith(BackupPrefs.Prefix, StringComparison.Ordinal);

    private void FindPrefix() => Prefix = KeyOf(Token) == PlayerPreferences.FirstAccount ? "" : $"{KeyOf("preferences")}:";

    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
