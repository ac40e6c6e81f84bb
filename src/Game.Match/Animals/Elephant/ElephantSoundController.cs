/*
 * Chooses the elephant's sounds from the state of its trunk and from the primal effect. UpdateLoop
 * compares the trunk with the remembered _isFull and plays the filling sound on the change from
 * empty to full. The same field then decides how each step sounds.
 */
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the elephant's trunk, and of its steps while it is full of water.</summary>
[Voice("elephant")]
public sealed class ElephantSoundController : CharacterSoundController, IGameUpdateObserver, IPrimalRenderer
{
    private WaterGunController? _trunk;
    private bool _isFull;
    /// <summary>
    /// Kept apart from _isFull, because the primal effect and the water can overlap. The heavy
    /// steps last until both have ended.
    /// </summary>
    private bool _isInflatedPrimal;

    /// <summary>Polls the state, because no event reports that the trunk is full.</summary>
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

    /// <summary>
    /// Firing the water plays the sound that ends the full state, so UpdateLoop stays silent when
    /// it sees the trunk empty.
    /// </summary>
    public override void StartSpecial(SpecialProperties properties) =>
        PlayCharacterSound(properties.Name == nameof(SkillSubCategory.WaterGun) ? SoundType.CharacterStopActiveSkill : SoundType.CharacterVOSpecial);

    public override void StopSpecial(SpecialProperties properties)
    {
    }

    public override void HandleAnimationEvent(string animationEvent)
    {
        if (IsMovementAnimation(animationEvent))
            PlayCharacterSound(_isFull || _isInflatedPrimal ? SoundType.SkillPrimalSpecialSteps : SoundType.CharacterFootstep);
        else
            base.HandleAnimationEvent(animationEvent);
    }

    void IPrimalRenderer.EffectStarted() => _isInflatedPrimal = true;

    void IPrimalRenderer.EffectEnd() => _isInflatedPrimal = false;
}
