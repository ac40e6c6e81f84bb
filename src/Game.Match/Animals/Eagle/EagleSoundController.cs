using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The landing speaks for itself; only an eagle that was shot down complains.</summary>
[Voice("eagle")]
public sealed class EagleSoundController : CharacterSoundController
{
    public override void StopSpecial(SpecialProperties properties)
    {
        if (properties.Damage != 0)
            base.StopSpecial(properties);
    }
}
