using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the gorilla's sounds, with a splash for a landing in water.</summary>
[Voice("gorilla")]
public sealed partial class GorillaSoundController : CharacterSoundController
{
    [Dependency] private partial GameCore Core { get; }

    public override void StopSpecial(SpecialProperties properties)
    {
        if (properties.Name == JumpAttackController.Special && Core.BiomeManager.GetBiome(Transform.Position).Type.IsWater())
            PlayCharacterSound(SoundType.CharacterStopActiveSkill);
    }
}
