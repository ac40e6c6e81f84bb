using Game.Account.Modes;
using Game.Account.Tutorials;
using Game.Platform.Web;

namespace Game.Platform.Preferences;

/// <summary>What matters for one run of the program only, and is never stored.</summary>
public sealed class PlayerPreferencesVolatile
{
    private readonly Observable<GameModeType> _selectedGameModeType = new(GameModeType.Solo);
    private int _sessionOfferPopupsSeen;
    private string _offersHash = "";

    public IApiRequestSwitch? RemoteActions { get; set; }
    public IApiRequestSwitch? PlayerJourney { get; set; }
    public int ConditionalTutorialStep { get; set; }

    /// <summary>The mode that the player's team has chosen.</summary>
    public GameModeType SelectedGameModeType
    {
        get => _selectedGameModeType.Value;
        set => _selectedGameModeType.Value = value;
    }

    public bool MainMenuPlayCharVO { get; set; } = true;

    /// <summary>Keeps the connection while an advertisement or a purchase hides the game.</summary>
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

    /// <summary>Something has called for the player's attention since he came home, and all else waits until he comes again.</summary>
    public bool HasHomeCalled { get; set; }

    /// <summary>The main screen that was shown last.</summary>
    public ScreenID ScreenID { get; set; } = ScreenID.MainMenu;

    /// <summary>The reminder that the player is being led through.</summary>
    public ConditionalTutorialType ReminderType { get; set; } = ConditionalTutorialType.None;

    public bool ShowLevelOnGameplay { get; set; }
    public bool IsDeviceReported { get; set; }

    /// <summary>The player was thrown out of a match, and has not come back to it yet.</summary>
    public bool HasLostMatch { get; set; }

    /// <summary>Whether the match that is being looked for costs energy.</summary>
    public bool IsPayingEnergy { get; set; }

    /// <summary>The slot group of the match that is being looked for.</summary>
    public string? GameModeSlotsGroup { get; set; }

    /// <summary>Whether a match is being played; the live-ops modules then leave the network alone.</summary>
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

    /// <summary>Forgets what belonged to the last start of the game; the rest stays until the program ends.</summary>
    public void Initialize()
    {
        PreventBackgroundDisconnect = false;
        InGameplay = false;
        IsInInbox = false;
        ReminderAppearedInThisSession = false;
        IsOpeningChest = false;
        ReminderType = ConditionalTutorialType.None;
    }

    private static void Switch(IApiRequestSwitch? module, bool isOn)
    {
        if (isOn)
            module?.EnableApiRequests();
        else
            module?.DisableApiRequests();
    }
}
