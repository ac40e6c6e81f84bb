/*
 * Turns calls from the zebra's controllers into animations and effects. GallopController's Fury
 * effect switches the gallop on and off, KickingGallopController's special plays the kick, and the
 * passive calls, shared with JumpRenderer, show the jump. Kick and jump also leave effects behind
 * that do not move with the zebra.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the zebra: it gallops, jumps over obstacles and kicks.</summary>
public sealed partial class ZebraRenderer : CharacterRenderer
{
    private const float SecondsOfEffects = 2;
    private const float SecondsToTakeWeapons = 0.5f;
    private const float EffectHeight = 0.2f;

    private static readonly AnimatorName Gallop = "Gallop";

    [Field] private SceneObject? _kick;
    [Field] private SceneObject? _jump;
    [Field] private PooledParticleSystem? _gallop;
    [Field] private JumpRenderer _jumpRenderer = null!;

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        // The duration is not used: GallopController passes 0, and the gallop is shown until
        // StopEffect or ResetState.
        if (effect == EffectType.Fury)
            SetGalloping(true);
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect == EffectType.Fury)
            SetGalloping(false);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        WeaponObj.SetActive(false);
        // A trigger left over from an earlier special would end the new animation at once.
        ResetTrigger(EndSpecialTrigger);
        PlayState(SpecialParam, SpecialLayerIndex);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != nameof(SkillSubCategory.KickingGallop))
            return;

        SetTrigger(EndSpecialTrigger);
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapons);
        // The position is the centre of the kicked area that the server sent, not the place of the
        // zebra.
        Leave(_kick, properties.Position + new Vector3(0, EffectHeight, 0));
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        _jumpRenderer.ShowPassiveAnim(properties);
        // A negative range only ends the jump animation; no new one is started and no effect is
        // left.
        if (properties.Range < 0)
        {
            SetTrigger(PassiveEndTrigger);
            return;
        }

        ResetTrigger(PassiveEndTrigger);
        base.ShowPassiveAnim(properties);
        Leave(_jump, Transform.Position);
    }

    public override void EndPassiveAnim(SpecialProperties properties)
    {
        _jumpRenderer.EndPassiveAnim(properties);
        // With any other range only the jump renderer is told, and the animation goes on.
        if (properties.Range != 0)
            return;

        SetTrigger(PassiveEndTrigger);
        Leave(_jump, Transform.Position);
    }

    public override void ResetState()
    {
        base.ResetState();
        _jumpRenderer.Ground();
        SetGalloping(false);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void SetGalloping(bool isGalloping)
    {
        SetBool(Gallop, isGalloping);
        if (isGalloping)
            _gallop.Begin();
        else
            _gallop.End();
    }

    private void Leave(SceneObject? effect, Vector3 place)
    {
        if (!effect.Exists())
            return;

        // Created without a parent, so that it stays in place while the zebra runs on. It removes
        // itself after the delay, so no reference is kept.
        var left = effect.Instantiate();
        left.Transform.SetPose(place, Transform.Rotation);
        left.AddComponent<SelfDestroyAfterDelayController>().Delay = SecondsOfEffects;
    }
}
