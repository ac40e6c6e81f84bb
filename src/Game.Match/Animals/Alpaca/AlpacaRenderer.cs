/*
 * Plays the alpaca's special and passive effects. A special empties the hands for a moment and, if
 * its target still exists, sends a spit after it; finished spits return to a stack for reuse.
 */
using Game.Match.Effects;
using Game.Match.Network;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the alpaca. Its spit follows the target.</summary>
public sealed partial class AlpacaRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.35f;

    private readonly Stack<SpitProjectileRenderer> _spitProjectiles = [];

    [Field] private SceneObject _spitProjectileTemplate = null!;
    [Field] private PooledParticleSystem? _passiveCritHandle;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        Weapons.EmptyHands(true);
        Weapons.FillHands(SecondsToTakeWeapons);
        // A target id of 0 or less means that there is no target, and then no spit is shown.
        var target = properties.TargetNetId > 0 ? GameNetworkHelper.GetObjectFromNetIdValue((uint)properties.TargetNetId) : null;
        if (target.Exists())
            Spit(target.Transform, properties);
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _passiveCritHandle.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _passiveCritHandle.End();

    private void Spit(Transform target, SpecialProperties properties)
    {
        var distance = (target.Position - Transform.Position).Length();
        // The longer time wins: 10 units at speed 20 with a travel time of 0.3 take 0.5 seconds. A
        // speed of 0 leaves the travel time alone.
        var seconds = MathF.Max(properties.TravelTime, properties.Speed > 0 ? distance / properties.Speed : 0);
        if (!_spitProjectiles.TryPop(out var spit))
            spit = _spitProjectileTemplate.Instantiate(SceneObject).GetComponent<SpitProjectileRenderer>()!;

        spit.Chase(Transform.Position, target, seconds, () => _spitProjectiles.Push(spit));
    }
}
