/*
 * Draws the peacock's special and posture from state that other components own. UpdateLoop looks
 * up the MesmerizeController when it has none and passes its synced state to ShowStream, which
 * redraws the ground arrow on each call but starts or ends the particles only when the state
 * flips. Postures arrive by name through ShowPassiveAnim and set an animator value and two
 * effects. OnDeath and ResetState both end the stream, and the reset also drops the controller, so
 * the next update looks it up again.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the peacock: its posture depends on its health, and when it fans out its tail, a stream of eyes flies from it.</summary>
public sealed partial class PeacockRenderer : PreparingRenderer
{
    private static readonly AnimatorName AimingActive = "AimingActive";
    private static readonly AnimatorName PassiveStates = "PassiveStates";

    private static readonly Color Stream = new(0.16f, 0.85f, 0.7f, 0.8f);

    /// <summary>Marks the ground in front of the tail.</summary>
    [Field] private GroundHint _stream = null!;

    /// <summary>Particle effect of the flying eyes, which is drawn for a length of one world unit.</summary>
    [Field] private PooledParticleSystem _eyes = null!;

    [Field] private PooledParticleSystem? _graceful;
    [Field] private PooledParticleSystem? _shameful;

    private MesmerizeController? _mesmerize;
    private bool _isStreamShown;

    protected override AnimatorName Preparing => AimingActive;

    protected override float SecondsToTakeWeapon => 0.38f;

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (!_mesmerize.Exists())
            _mesmerize = GetComponentInParent<MesmerizeController>(includeInactive: true);

        // Checking IsDead hides the stream even if IsActive is still true when the peacock dies.
        ShowStream(_mesmerize is { IsActive: true } && !IsDead);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        ForceFollowPlayerRotation = true;
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        ForceFollowPlayerRotation = false;
        base.EndSpecialAnim(properties);
    }

    /// <summary>The name in the properties is that of a <see cref="PeacockPosture"/>.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        // A name that is not a posture counts as Neutral, which ends both effects.
        var posture = Enum.TryParse<PeacockPosture>(properties.Name, out var known) ? known : PeacockPosture.Neutral;
        // The animator gets the enum's number: Neutral is 0, Shameful 1 and Graceful 2. Reordering
        // the enum would therefore change which animation plays.
        SetInteger(PassiveStates, (int)posture);
        Show(_graceful, posture == PeacockPosture.Graceful);
        Show(_shameful, posture == PeacockPosture.Shameful);

        static void Show(PooledParticleSystem? effect, bool isShown)
        {
            if (isShown)
                effect.Begin();
            else
                effect.End();
        }
    }

    public override void OnDeath()
    {
        base.OnDeath();
        ShowStream(false);
        _graceful.End();
        _shameful.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        ShowStream(false);
        _mesmerize = null;
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void ShowStream(bool isShown)
    {
        if (isShown)
        {
            // Only UpdateLoop passes true, and only with an active controller, so _mesmerize is
            // not null here.
            _stream.ShowArrow(Transform.Position, Engine.Rotation.YawOf(CharacterModel.Forward), _mesmerize!.Reach, _mesmerize.Extent);
            _stream.Paint(Stream);
            // The particles are made for a length of one unit, so the reach serves directly as the
            // scale: a reach of 6 stretches them sixfold.
            _eyes.Transform.LocalScale = new Vector3(1, 1, _mesmerize.Reach);
        }

        if (_isStreamShown == isShown)
            return;

        _isStreamShown = isShown;
        if (isShown)
        {
            _eyes.Play();
        }
        else
        {
            _eyes.End();
            _stream.Hide();
        }
    }
}
