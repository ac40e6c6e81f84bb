using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Adds ruby splinters to the roar of the lion's ruby skin.</summary>
public sealed partial class RubyLion : GameBehaviour
{
    [Field] private PooledParticleSystem? _roar;

    /// <summary>Effect for a lion with its primal instinct, whose roar goes all around.</summary>
    [Field] private PooledParticleSystem? _primalRoar;

    protected override void AwakeCallback() => GetComponent<LionRenderer>()!.ActiveCallback += OnActiveCallback;

    private void OnActiveCallback(SpecialProperties properties) => (properties.IsPrimal ? _primalRoar : _roar).Begin();
}
