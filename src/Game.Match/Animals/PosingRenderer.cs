using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>An animal that keeps a pose from the beginning of its special to the end.</summary>
public abstract partial class PosingRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 0.5f;

    /// <summary>Shown around the pose.</summary>
    [Field] private PooledParticleSystem? _poseVfx;

    /// <summary>What its special is called among those that show it.</summary>
    protected abstract string Pose { get; }

    /// <summary>Its hands are free meanwhile.</summary>
    protected virtual bool HoldsWeapons => false;

    protected bool IsPosing { get; private set; }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Pose || IsPosing)
            return;

        IsPosing = true;
        Weapons.EmptyHands(!HoldsWeapons);
        ResetTrigger(EndSpecialTrigger);
        PlayState(SpecialParam, SpecialLayerIndex);
        _poseVfx.Begin();
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Pose || !IsPosing)
            return;

        IsPosing = false;
        SetTrigger(EndSpecialTrigger);
        _poseVfx.End();
        StartRoutine(TakeWeapon());
    }

    public override void ResetState()
    {
        base.ResetState();
        IsPosing = false;
        _poseVfx.End();
    }

    /// <summary>Who comes back into sight keeps its pose.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (IsPosing)
            PlayState(SpecialIdleParam, SpecialLayerIndex);
    }

    private IEnumerable<Wait> TakeWeapon()
    {
        yield return Wait.Seconds(SecondsToTakeWeapon);
        if (!IsPosing)
            Weapons.EmptyHands(false);
    }
}
