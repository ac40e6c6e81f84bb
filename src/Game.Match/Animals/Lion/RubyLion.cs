using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets splinters of ruby fly from the roar of the lion that is cut from it.</summary>
public sealed partial class RubyLion : GameBehaviour
{
    [Field] private PooledParticleSystem? _roar;

    /// <summary>For a lion whose roar goes all around.</summary>
    [Field] private PooledParticleSystem? _primalRoar;

    protected override void AwakeCallback() => GetComponent<LionRenderer>()!.ActiveCallback += OnActiveCallback;

    private void OnActiveCallback(SpecialProperties properties) => (properties.IsPrimal ? _primalRoar : _roar).Begin();
}
