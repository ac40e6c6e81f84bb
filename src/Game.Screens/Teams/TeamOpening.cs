using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Game.Screens.Links;
using Game.Screens.Modes;

namespace Game.Screens.Teams;

/// <summary>The code by which others come to the player's team, and the way to one for whoever plays alone.</summary>
/// <param name="origin">The screen that shows it.</param>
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

    /// <summary>None while he plays something for which he needs nobody.</summary>
    [Bind] public string Code => Team.ActualGameMode is { TeamSize: > 1 } ? Team.ActualTeam.Id.ToUpperInvariant() : "";

    /// <summary>He could play something for which others can join him.</summary>
    [Bind] public bool CanOpen => Code.Length == 0 && OpenModes.Any();

    /// <inheritdoc cref="Invitations.ArePossible"/>
    [Bind] public bool CanShare => Code.Length > 0 && Invitations.ArePossible;

    /// <summary>What he can play with others now.</summary>
    private IEnumerable<MetagameGameModeSlot> OpenModes => TeamModes.Select(Schedule.FindOpen).OfType<MetagameGameModeSlot>();

    public void Copy() => Copier.Copy(Code);

    /// <summary>Copies an invitation that the player can paste wherever he talks to others.</summary>
    public void Share() => Copier.Copy(Invitations.ToTeam(Code));

    /// <summary>Lets the player choose with how many he wants to play. Where there is only one way to play together, there is nothing to ask.</summary>
    public async Task Open()
    {
        MetagameGameModeSlot[] open = [.. OpenModes];
        if ((open is [var only] ? only : (await Screens.Open<SelectGameModeViewController>(TeamModes))?.Chosen) is { } mode)
            await _choice.Play(mode);
    }
}
