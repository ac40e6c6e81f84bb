using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>The identity of the player of this program. It stays known when the player is dead and watches others.</summary>
public sealed partial class OwnPlayer : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>The player's network id; 0 until the player has joined.</summary>
    public uint NetId { get; private set; }

    public string PlayerName { get; private set; } = "";

    public string Character { get; private set; } = "";

    /// <summary>Whether the player controls an animal, rather than watching others.</summary>
    public bool IsPlaying => MainPlayer is { IsLocal: true };

    public bool IsTeammate(uint netId) =>
        NetId != 0 && NetId != netId && GameCore.TeamManager is { TeamSize: > 1 } teams && teams.IsSameTeam(NetId, netId, strongOnly: false);

    protected override void Start() => MainPlayer?.AddStartHandler(Remember);

    protected override void OnDestroy() => MainPlayer?.RemoveStartHandler(Remember);

    private void Remember()
    {
        if (IsPlaying && MainPlayer!.Behaviour is { Profile: { } profile } player)
            (NetId, PlayerName, Character) = (player.NetId, profile.Name ?? "", profile.CharacterKey);
    }
}
