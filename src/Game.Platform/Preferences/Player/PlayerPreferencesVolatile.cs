using Game.Account.Tutorials;
using Game.Platform.Web;

namespace Game.Platform.Preferences;

/// <summary>Values for one run of the program, which are never stored.</summary>
public sealed class PlayerPreferencesVolatile
{
    private int _sessionOfferPopupsSeen;
    private string _offersHash = "";
    private string _playerId = "";

    public IApiRequestSwitch? RemoteActions { get; set; }
    public IApiRequestSwitch? PlayerJourney { get; set; }
    public int ConditionalTutorialStep { get; set; }

    public bool MainMenuPlayCharVO { get; set; } = true;

    /// <summary>Whether to keep the connection while an ad or a purchase covers the game.</summary>
    public bool PreventBackgroundDisconnect { get; set; }

    public bool ReminderAppearedInThisSession { get; set; }
    public bool IsOpeningChest { get; set; }
    public bool IsInInbox { get; set; }
    public bool IsSummaryScreen { get; set; }
    public bool ExpireMatchLog { get; set; }
    public bool HasDisplayedSubscriptionOnHoldPopup { get; set; }
    public bool WonNewChar { get; set; }
    public bool WonNewSkin { get; set; }
    public bool ReachedNewLeague { get; set; }
    public bool IsShowingPopup { get; set; }

    /// <summary>Whether there was a notice on the present visit to the home screen. Others then wait for the next visit.</summary>
    public bool HasHomeCalled { get; set; }

    /// <summary>The last main screen.</summary>
    public ScreenID ScreenID { get; set; } = ScreenID.MainMenu;

    /// <summary>The reminder whose guide is running.</summary>
    public ConditionalTutorialType ReminderType { get; set; } = ConditionalTutorialType.None;

    public bool ShowLevelOnGameplay { get; set; }
    public bool IsDeviceReported { get; set; }

    /// <summary>Whether the player has lost the connection to a match, and has not rejoined it yet.</summary>
    public bool HasLostMatch { get; set; }

    /// <summary>
    /// Whether a login on another device has logged this one out. Until the player agrees, the game does not log in again, also after a restart: that
    /// would log the other device out in turn.
    /// </summary>
    public bool IsAccountUsedElsewhere { get; set; }

    /// <summary>Whether the match in search costs energy.</summary>
    public bool IsPayingEnergy { get; set; }

    /// <summary>The slot group of the match in search.</summary>
    public string? GameModeSlotsGroup { get; set; }

    /// <summary>Whether a match is running. The live-ops modules then send no requests.</summary>
    public bool InGameplay
    {
        get;
        set
        {
            Switch(PlayerJourney, !value);
            Switch(RemoteActions, !value);
            field = value;
        }
    }

    public void IncrementOfferPopupsSeenThisSession() => _sessionOfferPopupsSeen++;
    public int GetOfferPopupsSeenThisSession() => _sessionOfferPopupsSeen;
    public string GetOffersHash() => _offersHash;
    public void SetOffersHash(string hash) => _offersHash = hash;

    /// <summary>Resets the values that belong to one start of the game. The others are kept until the program ends.</summary>
    public void Initialize()
    {
        PreventBackgroundDisconnect = false;
        InGameplay = false;
        IsInInbox = false;
        ReminderAppearedInThisSession = false;
        IsOpeningChest = false;
        ReminderType = ConditionalTutorialType.None;
    }

    /// <summary>Resets the values that tell of the account, if another player has logged in.</summary>
    public void Admit(string playerId)
    {
        if (_playerId.Length > 0 && _playerId != playerId)
        {
            _sessionOfferPopupsSeen = 0;
            HasDisplayedSubscriptionOnHoldPopup = WonNewChar = WonNewSkin = ReachedNewLeague = false;
        }

        _playerId = playerId;
    }

    private static void Switch(IApiRequestSwitch? module, bool isOn)
    {
        if (isOn)
            module?.EnableApiRequests();
        else
            module?.DisableApiRequests();
    }
}
