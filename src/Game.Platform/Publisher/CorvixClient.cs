using Game.Platform.Logs;
using Game.Platform.Modules;
using Game.Platform.Reporting;

namespace Game.Platform.Publisher;

/// <summary>The player's account with the publisher, as this run of the program knows it.</summary>
public sealed partial class CorvixClient : IPublisherClient
{
    internal const string DuokuChannel = "duoku";

    private Task? _start;
    private CorvixRoleInfo? _role;

    [Dependency] private partial ICorvixWrapper Publisher { get; }

    /// <summary>The player is no longer logged in.</summary>
    public event Action? OnLogout;

    public bool Initialized { get; private set; }

    /// <summary>The player is here with his account, or as a guest.</summary>
    public bool IsLoggedIn { get; private set; }

    /// <summary>Somebody who has logged in, of whom the game's server has yet to say which account is his.</summary>
    public CorvixLoginResult? Newcomer { get; set; }

    /// <summary>The next login begins with the news that the last one was refused.</summary>
    public bool ShowErrorMessage { get; set; }

    /// <summary>What the server wants to see at each login; never stored, and never logged.</summary>
    public string Token { get; private set; } = "";

    public string UserId { get; private set; } = "";

    /// <inheritdoc cref="ICorvixWrapper.HasAccounts"/>
    public bool HasAccounts => Publisher.HasAccounts;

    public string SdkChannel => Initialized ? Publisher.SdkChannel : "";
    public string SubSdkChannel => Initialized ? Publisher.SubSdkChannel : "";

    /// <inheritdoc cref="ICorvixWrapper.SupportChannel"/>
    public int SupportChannel => Initialized ? Publisher.SupportChannel : 0;

    /// <summary>The one channel that has a community.</summary>
    public bool IsDuokuChannel => SdkChannel == DuokuChannel;

    /// <summary>Where the channel has newer versions of the game; empty when it says nothing about that.</summary>
    public string StoreLink =>
        ModuleData.Load<StoreLinksData>() is var data && data.Exists() ? data.Links.GetValueOrDefault(SubSdkChannel.ToLowerInvariant(), "") : "";

    /// <summary>Starts the publisher's client; whoever asks meanwhile waits for the same start, and after a failure the next one tries again.</summary>
    /// <exception cref="PublisherException">It does not start.</exception>
    public Task Init() => _start is { IsFaulted: false, IsCanceled: false } ? _start : _start = Start();

    /// <exception cref="PublisherException">Nobody could be asked; a refusal is a result.</exception>
    public async Task<CorvixLoginResult> Login()
    {
        await Init();
        return await Publisher.Login();
    }

    /// <summary>Lets somebody in who has logged in, once the game's server knows him if he has an account.</summary>
    public void Accept(CorvixLoginResult login) => (UserId, Token, IsLoggedIn, Newcomer) = (login.UserId, login.Token, true, null);

    /// <summary>Asks the publisher whether the player is still logged in, and logs him out here if he is not.</summary>
    public bool IsLogged()
    {
        if (IsLoggedIn && (!Initialized || Publisher.IsLogined() == false))
            LogoutAndNotify();

        return IsLoggedIn;
    }

    /// <summary>Logs the player out, also when the publisher cannot.</summary>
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

    /// <summary>Tells the publisher that the player leaves the game, if he was in it.</summary>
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

/// <summary>The pages from which the channels of the game give out new versions.</summary>
public sealed partial class StoreLinksData : ModuleData
{
    /// <summary>By the channel's name in small letters.</summary>
    [Field] public Dictionary<string, string> Links { get; set; } = [];
}
