using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Flow;

/// <summary>Keeps the last opponent of somebody who learns the game for him: whatever else hurts that opponent leaves him half of the health that he has.</summary>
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
