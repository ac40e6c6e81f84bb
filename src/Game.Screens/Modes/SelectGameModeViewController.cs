using Engine.Ui;
using Game.Account;
using Game.Account.Modes;
using Game.Metagame.Modes;
using Game.Screens.Navigation;

namespace Game.Screens.Modes;

/// <summary>Asks for the team size, by offering the suitable modes.</summary>
[Screen]
public sealed partial class SelectGameModeViewController : PopupController<SelectGameModeView, GameModeType[]>
{
    [Dependency] private partial GameModeSchedule Schedule { get; }

    /// <summary>The modes that can be played now.</summary>
    [Bind] public IReadOnlyList<GameModeType> Modes => [.. Model.Where(mode => Schedule.FindOpen(mode) != null)];

    /// <summary>Whether the player has chosen. Further taps are ignored.</summary>
    [Bind] public partial bool HasChosen { get; private set; }

    /// <summary>The chosen mode; none if the player has closed the popup.</summary>
    public MetagameGameModeSlot? Chosen { get; private set; }

    [Handler] private void Press() => HasChosen = true;

    [Handler]
    private void Choose(GameModeType mode)
    {
        Chosen = Schedule.FindOpen(mode);
        Close();
    }

    [Sample] private static GameModeType[] Sample() => [GameModeType.Solo, GameModeType.Duo, GameModeType.Trio];

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        (account.Player.Data.Trophies, account.Player.Data.MaxTrophies, account.Player.Data.TrophyRoadClaimed) = (240, 240, 240);
        account.Player.Touch();
    }
}

/// <summary>
/// A button for a game mode, which flashes when it is chosen: <c>&lt;SelectGameModeButton mode="{this}" onChoose="Choose"/&gt;</c>.
/// </summary>
public sealed partial class SelectGameModeButton : UiBehaviour
{
    private const float SecondsOfFlash = 0.1f;
    private const float SecondsToLook = 0.3f;

    [Dependency] private static partial GameModesConfigObject Config { get; }

    [Bind] public partial GameModeType Mode { get; set; }

    /// <summary>Whether the outline is visible, which flashes.</summary>
    [Bind] public partial bool IsLit { get; private set; }

    /// <summary>Raised when the player taps the button.</summary>
    [Field] public ObjectEvent OnPress { get; private set; } = new();

    /// <summary>Raised after the flashing.</summary>
    [Field] public ObjectEvent OnChoose { get; private set; } = new();

    [Bind] public string NameKey => Mode.GetNameKey();
    [Bind] public IReadOnlyList<Sprite> Faces => Config.GetGameModeAssetsList(Mode).AvatarImages;
    [Bind] public PanelLook? Look => Config.GetGameModeTheme(isSpecial: false, Mode.GameModeString(), GameModeSlotState.Available) is var theme && theme.Exists() ? theme.Look : null;

    [Handler]
    private void Press()
    {
        OnPress.Invoke();
        StartRoutine(Flash());
    }

    private IEnumerator<Wait> Flash()
    {
        IsLit = true;
        yield return Wait.Seconds(SecondsOfFlash);
        IsLit = false;
        yield return Wait.Seconds(SecondsOfFlash);
        IsLit = true;
        yield return Wait.Seconds(SecondsToLook);
        OnChoose.Invoke();
    }
}
