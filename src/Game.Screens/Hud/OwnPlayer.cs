using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Who the player of this program is. That remains known when he is out of the match and watches others.</summary>
public sealed partial class OwnPlayer : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>0 as long as he has not come.</summary>
    public uint NetId { get; private set; }

    public string PlayerName { get; private set; } = "";

    public string Character { get; private set; } = "";

    /// <summary>He still plays himself.</summary>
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
