using Game.Account.Connection;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Players;

/// <summary>The player's credentials on this device, stored separately for each server.</summary>
public sealed partial class Player : IPlayerCredentials, IPreferenceOwner
{
    /// <summary>The access token of a player who has finished the tutorial without
    /// a server, until the first real server creates an account.</summary>
    public const string NotLinked = "Link-Stamp";

    /// <summary>The access token of a player who is still in the tutorial, which needs no server.</summary>
    public const string OnlyHere = "Home-Ticket";

    private const string Token = "accessToken";

    public Player(string env)
    {
        Env = env;
        Backup = new PlayerBackup(this);
    }

    [Dependency] private static partial ProtectedPreferences Store { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>The name of the server under which the credentials are stored: usually its address.</summary>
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

    /// <summary>The id of the player at the publisher; empty for guests.</summary>
    public string UserId
    {
        get => Store.GetString($"{Env}_userId");
        private set => Store.SetString($"{Env}_userId", value);
    }

    /// <summary>Proves to the server that the publisher has already checked this
    /// player; empty if the server does not use the publisher's login.</summary>
    public string ChinaUserToken
    {
        get => Store.GetString(KeyOf("chinaUserToken"));
        private set => Store.SetString(KeyOf("chinaUserToken"), value);
    }

    /// <inheritdoc/>
    public string Prefix { get; private set; } = "";

    private string FirstUserKey => $"{Env}_firstUserId";

    /// <summary>The suffix of this player's keys in the store; empty for guests and for the user who has taken over the guest's data.</summary>
    private string Owner => UserId is { Length: > 0 } user && user != Store.GetString(FirstUserKey) ? $"/{user}" : "";

    /// <summary>True if the player has no account yet and has not finished the tutorial.</summary>
    public bool IsBeginner => AccessToken is "" or OnlyHere;

    /// <inheritdoc cref="ProtectedPreferences.IsClosed"/>
    public static bool IsLockedOut => Store.IsClosed;

    /// <summary>True if a server has created an account for the player.</summary>
    public bool HasServerAccount => IsOfServer(AccessToken);

    /// <summary>True if any player of this device has an account on any server.</summary>
    public static bool HasAccounts => Store.Keys.Any(static key => IsTokenKey(key) && IsOfServer(Store.GetString(key)));

    /// <summary>Makes this the current player, whose preferences the client uses from now on.</summary>
    public void Enter()
    {
        // Older versions stored preferences without a prefix. They belong to the first account in the store.
        if (PlayerPreferences.FirstAccount.Length == 0)
            PlayerPreferences.FirstAccount = Store.Keys.FirstOrDefault(IsTokenKey) ?? KeyOf(Token);

        FindPrefix();
        Runtime.Current.Set(this);
        Runtime.Current.Set<IPreferenceOwner>(this);
    }

    /// <summary>Deletes the player's credentials and preferences, and with them all progress on this device.</summary>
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

    /// <summary>Stores the credentials that a server returned at login. They may belong to another account than before.</summary>
    /// <remarks>
    /// The preferences of the old account are only deleted if the player has deleted that account. Otherwise they are put aside,
    /// because the account may return: the server may have started with empty data, or could not read its accounts for a day.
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

    /// <summary>Switches to a user of the publisher and restores this user's data on the
    /// device. The first user without an account takes over the guest's data.</summary>
    /// <param name="found">The credentials that the server knows. If they contain no account, the data on this device are kept.</param>
    public void Admit(string userId, ChinaLoginAnswer found)
    {
        if (UserId.Length > 0 && UserId != userId)
            Backup.Reset();

        // The program may end at any moment. This single write switches everything to the new user.
        UserId = userId;
        if (AccessToken.Length + found.AccessToken.Length + Store.GetString(FirstUserKey).Length == 0)
            Store.SetString(FirstUserKey, userId);

        ChinaUserToken = found.ChinaUserToken;
        if (found.AccessToken.Length > 0)
            AccessToken = found.AccessToken;

        FindPrefix();
    }

    /// <summary>The key under which a value of this player is stored.</summary>
    internal string KeyOf(string thing) => $"{Env}_{thing}{Owner}";

    private static bool IsOfServer(string token) => token is not ("" or NotLinked or OnlyHere);

    private static bool IsTokenKey(string key) => key.Contains($"_{Token}", StringComparison.Ordinal) && !key.StartsWith(BackupPrefs.Prefix, StringComparison.Ordinal);

    private void FindPrefix() => Prefix = KeyOf(Token) == PlayerPreferences.FirstAccount ? "" : $"{KeyOf("preferences")}:";

    /// <summary>Omits the token, so that it never appears in a log.</summary>
    public override string ToString() => PublicId;
}
