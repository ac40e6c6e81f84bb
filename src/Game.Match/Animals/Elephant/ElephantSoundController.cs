using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The elephant trumpets when it breathes in, gurgles once it is full of water, and gushes when it lets go.</summary>
[Voice("elephant")]
public sealed class ElephantSoundController : CharacterSoundController, IGameUpdateObserver
{
    private WaterGunController? _trunk;
    private bool _isFull;

    /// <summary>Nothing but its state tells that it has drunk enough.</summary>
    public void UpdateLoop()
    {
        if (!_trunk.Exists())
            _trunk = GetComponent<WaterGunController>();
        if (!_trunk.Exists() || _trunk.IsFull == _isFull)
            return;

        _isFull = _trunk.IsFull;
        if (_isFull)
            PlayCharacterSound(SoundType.CharacterStartActiveSkill);
    }

    public override void StartSpecial(SpecialProperties properties) =>
        PlayCharacterSound(properties.Name == nameof(SkillSubCategory.WaterGun) ? SoundType.CharacterStopActiveSkill : SoundType.CharacterVOSpecial);

    public override void StopSpecial(SpecialProperties properties)
    {
    }
}
