using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Game.Screens.Links;
using Game.Screens.Modes;

namespace Game.Screens.Teams;

/// <summary>The code of the player's team, and a way to get one for a player who is in a mode for single players.</summary>
/// <param name="origin">The screen that shows the code, for analytics.</param>
public sealed partial class TeamOpening(string origin)
{
    private static readonly GameModeType[] TeamModes = [GameModeType.Duo, GameModeType.Trio];

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Invitations Invitations { get; }
    [Dependency] private partial GameModeSchedule Schedule { get; }
    [Dependency] private partial CodeCopier Copier { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly GameModeChoice _choice = new(origin);

    private MetagameTeamCache Team => Caches.TeamCache;

    /// <summary>The code with which others can join; empty in a mode for single players.</summary>
    [Bind] public string Code => Team.ActualGameMode is { TeamSize: > 1 } ? Team.ActualTeam.Id.ToUpperInvariant() : "";

    /// <summary>Whether there is no code yet, and a mode for teams is open.</summary>
    [Bind] public bool CanOpen => Code.Length == 0 && OpenModes.Any();

    /// <inheritdoc cref="Invitations.ArePossible"/>
    [Bind] public bool CanShare => Code.Length > 0 && Invitations.ArePossible;

    /// <summary>The modes for teams that are open now.</summary>
    private IEnumerable<MetagameGameModeSlot> OpenModes => TeamModes.Select(Schedule.FindOpen).OfType<MetagameGameModeSlot>();

    public void Copy() => Copier.Copy(Code);

    /// <summary>Copies an invitation with a link, which the player can paste into any other chat.</summary>
    public void Share() => Copier.Copy(Invitations.ToTeam(Code));

    /// <summary>Lets the player choose a mode for teams. If only one is open, it is selected at once.</summary>
    public async Task Open()
    {
        MetagameGameModeSlot[] open = [.. OpenModes];
        if ((open is [var only] ? only : (await Screens.Open<SelectGameModeViewController>(TeamModes))?.Chosen) is { } mode)
            await _choice.Play(mode);
    }
}
