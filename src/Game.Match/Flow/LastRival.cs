using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Flow;

/// <summary>
/// Leaves the last opponent in a tutorial match to the player: damage from anybody else takes at most half
/// of the opponent's current health.
/// </summary>
internal sealed class LastRival : Behaviour, IDamageReducer
{
    private PlayerController _player = null!;

    public void Setup(PlayerController player) => _player = player;

    public int ReduceDamage(int damage, ChangeHealthOrigin origin) => Math.Min(damage, GetComponent<HealthController>()!.CurrentHealth / 2);

    public int ReduceDamage(int damage, ChangeHealthOrigin origin, SceneObject? attacker) =>
        origin == ChangeHealthOrigin.Unknown || IsPlayers(attacker) ? damage : ReduceDamage(damage, origin);

    private bool IsPlayers(SceneObject? attacker) =>
        attacker.Exists() && attacker.GetComponent<PlayerController>() is { } other && (other == _player || other.ParentNetId == _player.NetId);
}
