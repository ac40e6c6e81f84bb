using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the wolf: a moon rises over it when it howls and wanes while the effect lasts.</summary>
public sealed partial class WolfRenderer : CharacterRenderer, IPrimalRenderer
{
    private const string StartSignal = "StartSkillAnim";
    private const string DurationSignal = "HowlUpdateTimer";

    /// <summary>Radius for which the effect of the sound wave is drawn.</summary>
    private const float DrawnRadius = 6.66f;

    private static readonly string[] Howls = ["Howl_1", "Howl_2", "Howl_3"];

    private static readonly AnimatorName ActiveStart = "ActiveStart";
    private static readonly AnimatorName ActiveReaction = "ActiveReaction";

    [Field] private PooledParticleSystem? _wave;
    [Field] private PooledParticleSystem? _primalWave;
    [Field] private PooledParticleSystem? _bloodlust;

    /// <summary>Moon over the wolf, which is bigger after each howl.</summary>
    [Field] private SceneObject? _moon;
    [Field] private float[] _moonSizes = [0.24f, 0.34f, 0.44f];

    private Routine _moonTimer;
    private bool _isPrimal;
    private bool _isHowling;

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect == EffectType.HowlPrimal)
            KeepMoon(durationInSeconds);
        else if (effect == EffectType.HowlSpecial && _moon.Exists() && !_moon.ActiveSelf)
            ShowMoon(_moonSizes.Length - 1);
    }

    /// <summary>Hides the moon on clients that have not seen the howls, and so do not know how long it stays.</summary>
    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect == EffectType.HowlSpecial && !_moonTimer.IsRunning)
            HideMoon();
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _isPrimal = properties.IsPrimal;
        var howl = Array.IndexOf(Howls, properties.Name);
        if (properties.Name == StartSignal)
            Begin();
        else if (properties.Name == DurationSignal)
            KeepMoon(properties.Duration);
        else if (howl >= 0)
            Howl(howl, properties.Radius);
        else
            Log.Error($"[WolfRenderer] Properties.Name {properties.Name} is invalid");
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (!_isHowling)
            return;

        _isHowling = false;
        SetTrigger(EndSpecialTrigger);
        WeaponObj.SetActive(true);
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _bloodlust.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _bloodlust.End();

    public override void ResetState()
    {
        base.ResetState();
        _isHowling = false;
        HideMoon();
    }

    public void EffectStarted() => _isPrimal = true;

    public void EffectEnd() => _isPrimal = false;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        HideMoon();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Begin()
    {
        _isHowling = true;
        ResetTrigger(EndSpecialTrigger);
        ResetTrigger(ActiveReaction);
        PlayState(ActiveStart, SpecialLayerIndex);
        WeaponObj.SetActive(false);
    }

    private void Howl(int level, float radius)
    {
        SetTrigger(ActiveReaction);
        var wave = _isPrimal ? _primalWave : _wave;
        if (wave.Exists())
        {
            wave.Transform.LocalScale = new Vector3(radius / DrawnRadius);
            wave.Play();
        }

        ShowMoon(level);
    }

    private void ShowMoon(int level)
    {
        if (!_moon.Exists())
            return;

        _moon.SetActive(true);
        _moon.Transform.TweenScale(_moonSizes[Math.Min(level, _moonSizes.Length - 1)], 0.3f).Ease(Ease.OutBack);
    }

    private void KeepMoon(float seconds)
    {
        _moonTimer.Stop();
        if (seconds > 0)
            _moonTimer = StartRoutine(Wane(seconds));
    }

    private IEnumerable<Wait> Wane(float seconds)
    {
        yield return Wait.Seconds(seconds);
        HideMoon();
    }

    private void HideMoon()
    {
        _moonTimer.Stop();
        if (!_moon.Exists())
            return;

        _moon.SetActive(false);
        _moon.Transform.LocalScale = new Vector3(0.05f);
    }
}
