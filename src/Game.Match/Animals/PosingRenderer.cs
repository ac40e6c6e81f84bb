using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal that keeps a pose for as long as its special lasts.</summary>
public abstract partial class PosingRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 0.5f;

    /// <summary>Effect around the animal during the pose.</summary>
    [Field] private PooledParticleSystem? _poseVfx;

    /// <summary>Name by which renderers recognise the special.</summary>
    protected abstract string Pose { get; }

    /// <summary>True if the animal keeps its weapons in its hands during the pose.</summary>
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

    /// <summary>Continues the pose when the animal becomes visible again.</summary>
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
