/*
 * Shows the special as one tween sequence in which each wave is a callback that plays breath and
 * animation, followed by a tween that draws the sector while progress runs from 0 to 1. The
 * number, length and shape of the waves come from the skill objects through Read. The sequence is
 * kept in _waves, so that a new special, the end of the special, death or a reset can stop it. The
 * area of the passive is set up in AwakeCallback.
 */
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the Komodo dragon: it breathes poison in several waves, each of which sweeps over a sector of the ground.</summary>
public sealed partial class KomodoRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.35f;

    private static readonly AnimatorName ActiveMain = "ActiveMain";
    private static readonly AnimatorName ActionExit = "ActionExit";

    private static readonly Color Poison = new(1, 0.82f, 0.2f, 0.85f);
    private static readonly Color Lair = Poison with { A = 0.3f };

    /// <summary>Area of the passive.</summary>
    [Field] private GroundHint _passiveHint = null!;

    /// <summary>Sector that a wave covers.</summary>
    [Field] private GroundHint _activeHint = null!;

    [Field] private SkillObject _activeSkillObject = null!;
    [Field] private SkillObject _passiveSkillObject = null!;

    /// <summary>Layers behind which no wave reaches.</summary>
    [Field] private LayerMask _activeHintLayer;

    [Field] private PooledParticleSystem? _breath;

    private Tween _waves;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        Weapons.EmptyHands(true);
        // The old sequence must stop before its handle is replaced, or two sequences would draw
        // the same hint.
        _waves.Kill();
        _waves = Tween.Sequence().For(Transform).OnComplete(_activeHint.Hide);
        // The stored delay is in milliseconds and the tween takes seconds: 500 becomes 0.5.
        var seconds = Read(_activeSkillObject, NetworkDataType.DelayBetweenWaves) / 1000;
        for (var i = 0; i < Read(_activeSkillObject, NetworkDataType.TotalJumps); i++)
            _waves.Append(RunSpecialAnimation).Append(Tween.Value(0, 1, seconds, ShowWave));

        Weapons.FillHands(SecondsToTakeWeapons);
    }

    /// <summary>
    /// Completing the sequence runs its OnComplete callback, which hides the sector.
    /// </summary>
    public override void EndSpecialAnim(SpecialProperties properties) => _waves.Kill(complete: true);

    /// <summary>The passive has no animation.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties)
    {
    }

    public override void OnDeath()
    {
        base.OnDeath();
        StopWaves();
    }

    public override void ResetState()
    {
        base.ResetState();
        StopWaves();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _activeHint.Hide();
        var (width, height) = (Read(_passiveSkillObject, NetworkDataType.Width), Read(_passiveSkillObject, NetworkDataType.Height));
        _passiveHint.ShowCircle(Transform.Position, width / 2);
        _passiveHint.Transform.LocalScale = new(1, 1, height / 2 / width);
        _passiveHint.Paint(Lair);
    }

    /// <summary>
    /// Reads at SkillRarity.None, so the rarity of the player's skill plays no part in what is
    /// shown.
    /// </summary>
    private static float Read(SkillObject skill, NetworkDataType type) => skill.GetNetworkDataValue(type, SkillRarity.None);

    private void RunSpecialAnimation()
    {
        _breath.Begin();
        // Clears an old exit trigger so that it cannot cut the new wave short. The trigger set
        // after the state starts lets the animation leave that state without a further call.
        ResetTrigger(ActionExit);
        PlayState(ActiveMain, SpecialLayerIndex);
        SetTrigger(ActionExit);
    }

    /// <param name="progress">How far the wave has come, from 0 to 1.</param>
    private void ShowWave(float progress)
    {
        // Drawn anew at each step from the current position and heading, so the sector follows the
        // dragon when it moves or turns during a wave.
        _activeHint.ShowSector(
            Transform.Position, CharacterModel.EulerAngles.Y, Read(_activeSkillObject, NetworkDataType.Radius), Read(_activeSkillObject, NetworkDataType.Angle), _activeHintLayer);
        _activeHint.Paint(Poison, progress);
    }

    private void StopWaves()
    {
        _waves.Kill();
        // The sequence was killed without completing, so the sector has to be hidden here.
        _activeHint.Hide();
    }
}
