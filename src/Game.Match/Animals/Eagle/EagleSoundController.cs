using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Plays a sound only if the eagle was shot down. A normal landing has its own.</summary>
[Voice("eagle")]
public sealed class EagleSoundController : CharacterSoundController
{
    public override void StopSpecial(SpecialProperties properties)
    {
        if (properties.Detail != 0)
            base.StopSpecial(properties);
    }
}
