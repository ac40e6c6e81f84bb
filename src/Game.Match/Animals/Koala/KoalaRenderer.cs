/*
 * Animates the koala's special with a pole and a crown, which Stand keeps at the same height as
 * the character's lift. ShowSpecialAnim starts Rise and EndSpecialAnim starts ComeDown; both use
 * _climb, so the running routine is stopped before the next one starts. UpdateSpecialProperties
 * skips the climb and calls Stand directly. PutAway is the common way back to the ground at
 * start-up, on death and on reset, and it needs _lift to exist.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Shows the koala: it plants a pole, climbs it and slides down again.</summary>
public sealed partial class KoalaRenderer : CharacterRenderer
{
    private const string BrokenPole = "BrokenPole";
    private const string ShowPhone = "ShowPhone";
    private const string HidePhone = "HidePhone";
    private const float SecondsToPlant = 0.1f;
    private const float SecondsToRise = 0.14f;
    private const float SecondsToFall = 0.3f;
    private const float SecondsOfPole = 0.7f;

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Pole in the koala's hands while the player aims.</summary>
    [Field] private SceneObject _carriedPole = null!;

    /// <summary>Pole below the koala, with a height of one world unit before scaling.</summary>
    [Field] private SceneObject _pole = null!;

    /// <summary>Top of the pole, on which the koala stands.</summary>
    [Field] private SceneObject _crown = null!;

    /// <summary>Phone that the koala uses in menus.</summary>
    [Field] private SceneObject _phone = null!;

    [Field] private PooledParticleSystem? _vfxJumpSmoke;
    [Field] private PooledParticleSystem? _vfxLandingImpact;
    [Field] private PooledParticleSystem? _vfxWaterLandingImpact;
    [Field] private PooledParticleSystem? _vfxBrokenPole;
    [Field] private PooledParticleSystem? _leaves;

    private CharacterLift _lift = null!;
    private Routine _climb;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        // A trigger stays set until a transition uses it, so one left from the last special could
        // end this one early.
        ResetTrigger(EndSpecialTrigger);
        base.ShowSpecialAnim(properties);
        _climb.Stop();
        _climb = StartRoutine(Rise(properties.Height));
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        SetTrigger(EndSpecialTrigger);
        _climb.Stop();
        _climb = StartRoutine(ComeDown(isBroken: properties.Name == BrokenPole));
    }

    /// <summary>Shows falling leaves while the koala eats.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties) => _leaves.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _leaves.End();

    /// <summary>Shows the koala on its pole to a client that sees it only after the start.</summary>
    public override void UpdateSpecialProperties(SpecialProperties properties)
    {
        if (properties.Name == "Pole")
            Stand(properties.Height);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        PutAway();
    }

    public override void ResetState()
    {
        base.ResetState();
        PutAway();
        _leaves.End();
    }

    protected override void HandleAnimationEvent(string animEvent)
    {
        base.HandleAnimationEvent(animEvent);
        // Other animation events leave the phone as it is.
        if (animEvent is ShowPhone or HidePhone)
            _phone.SetActive(animEvent == ShowPhone);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        // Must come before PutAway, which grounds the lift.
        _lift = new CharacterLift(this);
        PutAway();
    }

    /// <summary>The pole is not a child of the koala, so it has to be destroyed separately.</summary>
    protected override void OnDestroy()
    {
        foreach (var part in (SceneObject[])[_pole, _crown])
        {
            if (part.Exists())
                part.Destroy();
        }

        base.OnDestroy();
    }

    /// <summary>A koala on its pole needs no other one.</summary>
    protected override void AimSpecial(bool isAiming)
    {
        // A height of 0 means that the koala is on the ground. On a pole of height 3 this is
        // false, so the carried pole stays hidden even while aiming.
        var isCarrying = isAiming && _lift.Height == 0;
        _carriedPole.SetActive(isCarrying);
        Weapons.EmptyHands(isCarrying);
    }

    private IEnumerable<Wait> Rise(float height)
    {
        yield return Wait.Seconds(SecondsToPlant);
        _vfxJumpSmoke.Begin();
        // The height grows linearly: for a pole of 4 units, 0.07 of 0.14 seconds gives 2. The loop
        // ends before the full height is drawn, so the last call to Stand sets it exactly.
        for (var seconds = 0f; seconds < SecondsToRise; seconds += Runtime.Current.Time.Delta)
        {
            Stand(height * seconds / SecondsToRise);
            yield return Wait.EndOfFrame;
        }

        Stand(height);
    }

    private IEnumerable<Wait> ComeDown(bool isBroken)
    {
        if (isBroken)
        {
            HidePole();
            _vfxBrokenPole.Begin();
        }

        // Detached in their world pose, so that the parts stay where they stood while the koala
        // comes down.
        foreach (var part in (SceneObject[])[_pole, _crown])
            part.SetParent(null, keepWorldPose: true);

        yield return Wait.Seconds(SecondsToPlant);
        _lift.MoveTo(0, SecondsToFall, Ease.InQuad);
        yield return Wait.Seconds(SecondsToFall);
        // Looked up only after the fall, so the effect matches the ground where the koala lands.
        var isOnWater = Core.BiomeManager.GetBiome(Transform.Position).Type.IsWater();
        (isOnWater ? _vfxWaterLandingImpact : _vfxLandingImpact).Begin();
        if (isOnWater && CharacterObj.Exists())
            CharacterObj.GetSoundEvent(SoundType.CharacterActiveSkill1).Play(SceneObject);

        // An unbroken pole stands for 0.7 seconds after the landing, about 1.1 seconds after the
        // descent began. A broken one is already hidden by then.
        yield return Wait.Seconds(SecondsOfPole);
        HidePole();
    }

    private void Stand(float height)
    {
        // An earlier descent may have detached the parts, so they are attached again before their
        // local positions are set.
        foreach (var part in (SceneObject[])[_pole, _crown])
        {
            part.SetActive(true);
            part.SetParent(SceneObject, keepWorldPose: false);
        }

        _pole.Transform.LocalPosition = Vector3.Zero;
        // The pole is one unit high, so its scale equals its height. The minimum of 0.01 keeps the
        // scale above zero in the first step of Rise, where the height is 0.
        _pole.Transform.LocalScale = new Vector3(1, MathF.Max(height, 0.01f), 1);
        _crown.Transform.LocalPosition = Vector3.UnitY * height;
        _lift.Height = height;
    }

    private void HidePole()
    {
        _pole.SetActive(false);
        _crown.SetActive(false);
    }

    private void PutAway()
    {
        // Stopped first, because a running climb would show the pole again on its next step.
        _climb.Stop();
        _lift.Ground();
        _carriedPole.SetActive(false);
        HidePole();
    }
}
