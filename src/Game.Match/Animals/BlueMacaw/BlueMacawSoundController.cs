using Game.Match.Input;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>One hears what the macaw plays, as long as it does.</summary>
[Voice("bluemacaw")]
public sealed class BlueMacawSoundController : CharacterSoundController
{
    private uint _songId;

    /// <summary>The special is called after the last song and the next one.</summary>
    public override void StartSpecial(SpecialProperties properties)
    {
        SoundsManager.Stop(_songId);
        _ = Enum.TryParse<MusicAuraType>(properties.Name?.Split(' ')[^1], out var song);
        _songId = CharacterSoundEvent(song switch
        {
            MusicAuraType.Heal => SoundType.CharacterVOMusicAuraHeal,
            MusicAuraType.Speed => SoundType.CharacterVOMusicAuraSpeed,
            MusicAuraType.Damage => SoundType.CharacterVOMusicAuraDamage,
            MusicAuraType.All => SoundType.SkillPrimalStart,
            _ => SoundType.CharacterVOSpecialStop,
        }).Play(SceneObject);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
    }
}
