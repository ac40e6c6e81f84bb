using Engine.Ui;
using Game.Account.Modes;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>
/// The name of a game mode, with a place for each member of the party: <c>&lt;GameModeUIComponent mode="{Mode}" partySize="{Members}"/&gt;</c>.
/// </summary>
public sealed partial class GameModeUIComponent : UiBehaviour
{
    [Bind] public partial GameModeType Mode { get; set; }

    /// <summary>The number of taken places, including the player's own.</summary>
    [Bind] public partial int PartySize { get; set; } = 1;

    /// <summary>The text beside the clock; empty to hide both.</summary>
    [Bind] public partial string RemainingTime { get; set; } = "";

    [Bind] public partial Color RemainingTimeColor { get; set; } = Color.White;

    [Bind] public string NameKey => Mode.GetNameKey();

    [Bind]
    public IReadOnlyList<PartyPlace> Places =>
        [.. Enumerable.Range(0, Mode.NumberOfPlayersPerTeam()).Select(place => new PartyPlace(place < Math.Max(PartySize, 1)))];

    /// <summary>Selects the mode with the largest teams.</summary>
    public void SetMaxPlayersGameMode() => Mode = Enum.GetValues<GameModeType>().MaxBy(static mode => mode.NumberOfPlayersPerTeam());

    public void SetRemainingTime(long seconds) => RemainingTime = seconds < 1 ? "" : TimeTexts.PrettyStringFromSeconds(seconds);
}

/// <summary>A place in a party.</summary>
public sealed record PartyPlace(bool IsTaken);
