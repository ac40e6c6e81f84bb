using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Analytics;

/// <summary>Records facts about the player on this client that the report at the end of a match needs.</summary>
[Shows<PlayerController>]
public sealed class AnalyticsController : Behaviour, IHealth
{
    private bool _wasAttacked;

    /// <summary>Tick at which the player first took damage; 0 until then.</summary>
    public int FirstAttackTick { get; private set; }

    public bool DidPlayerUseHeal { get; private set; }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (_wasAttacked)
            return;

        _wasAttacked = true;
        FirstAttackTick = GameCore.Tick;
    }

    public void OnHealed(ChangeHealthOrigin origin) => DidPlayerUseHeal = true;

    protected override void Awake() => GetComponent<PlayerController>()!.AddStartHandler(KeepForOwnPlayer);

    private void KeepForOwnPlayer(SceneObject player)
    {
        if (!player.GetComponent<PlayerController>()!.IsLocalPlayer)
            this.Destroy();
    }
}
