using Game.Platform.Logs;
using Game.Platform.Modules;
using Game.Platform.Reporting;

namespace Game.Platform.Publisher;

/// <summary>The player's login with the publisher, during this run of the program.</summary>
public sealed partial class CorvixClient : IPublisherClient
{
    internal const string DuokuChannel = "duoku";

    private Task? _start;
    private CorvixRoleInfo? _role;

    [Dependency] private partial ICorvixWrapper Publisher { get; }

    /// <summary>Raised when the player is logged out.</summary>
    public event Action? OnLogout;

    public bool Initialized { get; private set; }

    /// <summary>Whether the player is logged in, with an account or as a guest.</summary>
    public bool IsLoggedIn { get; private set; }

    /// <summary>A login that the publisher has accepted, and the game's server has not assigned to an account yet.</summary>
    public CorvixLoginResult? Newcomer { get; set; }

    /// <summary>Whether the next login shows a message that the last one was refused.</summary>
    public bool ShowErrorMessage { get; set; }

    /// <summary>The token that the server requires at each login. Never stored or logged.</summary>
    public string Token { get; private set; } = "";

    public string UserId { get; private set; } = "";

    /// <inheritdoc cref="ICorvixWrapper.HasAccounts"/>
    public bool HasAccounts => Publisher.HasAccounts;

    public string SdkChannel => Initialized ? Publisher.SdkChannel : "";
    public string SubSdkChannel => Initialized ? Publisher.SubSdkChannel : "";

    /// <inheritdoc cref="ICorvixWrapper.SupportChannel"/>
    public int SupportChannel => Initialized ? Publisher.SupportChannel : 0;

    /// <summary>Whether this is the channel with a community.</summary>
    public bool IsDuokuChannel => SdkChannel == DuokuChannel;

    /// <summary>The page with newer versions of the game for this channel; empty if there is none.</summary>
    public string StoreLink =>
        ModuleData.Load<StoreLinksData>() is var data && data.Exists() ? data.Links.GetValueOrDefault(SubSdkChannel.ToLowerInvariant(), "") : "";

    /// <summary>Starts the publisher's client. Simultaneous calls share one start. After a failure, the next call tries again.</summary>
    /// <exception cref="PublisherException">The client cannot be started.</exception>
    public Task Init() => _start is { IsFaulted: false, IsCanceled: false } ? _start : _start = Start();

    /// <exception cref="PublisherException">The publisher could not be reached. A refused login is a normal result.</exception>
    public async Task<CorvixLoginResult> Login()
    {
        await Init();
        return await Publisher.Login();
    }

    /// <summary>Completes a login, after the game's server has assigned it to an account if there are accounts.</summary>
    public void Accept(CorvixLoginResult login) => (UserId, Token, IsLoggedIn, Newcomer) = (login.UserId, login.Token, true, null);

    /// <summary>Asks the publisher whether the player is still logged in. If not, logs the player out here as well.</summary>
    public bool IsLogged()
    {
        if (IsLoggedIn && (!Initialized || Publisher.IsLogined() == false))
            LogoutAndNotify();

        return IsLoggedIn;
    }

    /// <summary>Logs the player out, even if the publisher cannot.</summary>
    public async Task SwitchAccount()
    {
        try
        {
            Leave();
            if (Initialized)
                await Publisher.SwitchAccount();
        }
        catch (PublisherException exception)
        {
            LogUtils.LogError($"[Corvix] Failed to switch the account: {exception.Message}");
        }

        LogoutAndNotify();
    }

    /// <summary>Reports to the publisher that the player leaves the game, if the player had entered it.</summary>
    public void Leave()
    {
        if (_role is { } role)
            SubmitRoleInfo(role with { Type = "exitServer" });

        _role = null;
    }

    public void SubmitRoleInfo(CorvixRoleInfo role)
    {
        _role = role;
        if (Initialized)
            Guard.Run(() => Publisher.SubmitRoleInfo(role));
    }

    public void LogoutAndNotify()
    {
        (IsLoggedIn, Token, Newcomer) = (false, "", null);
        OnLogout?.Invoke();
    }

    private async Task Start()
    {
        try
        {
            await Publisher.Init();
        }
        catch (PublisherException exception)
        {
            LogUtils.LogError($"[Corvix] Failed to initialize: {exception.Message}");
            throw;
        }

        Runtime.Current.Set<IPublisherClient>(this);
        Initialized = true;
    }
}

/// <summary>The pages with new versions of the game, for each channel.</summary>
public sealed partial class StoreLinksData : ModuleData
{
    /// <summary>The pages by the channel's name in lower case.</summary>
    [Field] public Dictionary<string, string> Links { get; set; } = [];
}
