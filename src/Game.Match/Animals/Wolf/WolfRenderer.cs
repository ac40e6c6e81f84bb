using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the wolf: a ring shows whom its howls will reach, and a moon over it how long they help.</summary>
public sealed partial class WolfRenderer : CharacterRenderer, IPrimalRenderer
{
    private const string StartSignal = "StartSkillAnim";
    private const string DurationSignal = "HowlUpdateTimer";

    /// <summary>Radius for which the effect of the sound wave is drawn.</summary>
    private const float DrawnRadius = 6.66f;

    private static readonly Color Moonlight = new(0.82f, 0.86f, 1, 0.6f), RedMoonlight = new(1, 0.5f, 0.55f, 0.5f);

    private static readonly string[] Howls = ["Howl_1", "Howl_2", "Howl_3"];

    private static readonly AnimatorName ActiveStart = "ActiveStart";
    private static readonly AnimatorName ActiveReaction = "ActiveReaction";

    [Field] private PooledParticleSystem? _wave;
    [Field] private PooledParticleSystem? _primalWave;
    [Field] private PooledParticleSystem? _bloodlust;

    /// <summary>Marks the area in which the howl will be heard.</summary>
    [Field] private GroundHint _reach = null!;

    [Field] private HowlMoon _moon = null!;
    [Field] private HowlMoon _primalMoon = null!;

    private bool _isPrimal;
    private bool _isHowling;

    /// <summary>The howls before this client saw the wolf.</summary>
    private SpecialProperties _unseenHowls;

    private HowlMoon Moon => _isPrimal ? _primalMoon : _moon;

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect == EffectType.HowlPrimal)
            Moon.Wane(durationInSeconds, durationInSeconds);
        else if (effect == EffectType.HowlSpecial && _unseenHowls.SecondsLeft > 0 && !Moon.IsUp)
            ShowUnseenHowls();
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _isPrimal = properties.IsPrimal;
        var howl = Array.IndexOf(Howls, properties.Name);
        if (properties.Name == StartSignal)
            Begin(properties.Radius);
        else if (properties.Name == DurationSignal)
            Moon.Wane(properties.Duration, properties.SecondsLeft);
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
        _reach.Hide();
    }

    /// <summary>
    /// Notes the howls before this client saw the wolf; only these have a tick. The wolf's effects do not tell, as they may come from another
    /// wolf's howls.
    /// </summary>
    public override void UpdateSpecialProperties(SpecialProperties properties) =>
        _unseenHowls = properties is { StartTick: > 0, Name: { } name } && name.StartsWith("Howl", StringComparison.Ordinal) ? properties : default;

    public override void ShowPassiveAnim(SpecialProperties properties) => _bloodlust.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _bloodlust.End();

    public override void ResetState()
    {
        base.ResetState();
        _isHowling = false;
        _reach.Hide();
        HideMoons();
    }

    /// <summary>A wolf that has fallen loses what its howls gave it. One that is only helpless keeps it.</summary>
    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        if (GetComponentInParent<HealthController>(includeInactive: true) is { } health && health.IsDead())
            HideMoons();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        _reach.Hide();
        HideMoons();
    }

    public void EffectStarted() => _isPrimal = true;

    public void EffectEnd() => _isPrimal = false;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        HideMoons();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Begin(float radius)
    {
        _isHowling = true;
        ResetTrigger(EndSpecialTrigger);
        ResetTrigger(ActiveReaction);
        PlayState(ActiveStart, SpecialLayerIndex);
        WeaponObj.SetActive(false);
        _reach.ShowCircle(Transform.Position, radius);
        _reach.Paint(_isPrimal ? RedMoonlight : Moonlight, fillColor: default(Color));
    }

    private void Howl(int level, float radius)
    {
        SetTrigger(ActiveReaction);
        var wave = _isPrimal ? _primalWave : _wave;
        wave.Spread(radius / DrawnRadius);
        wave.Begin();
        Moon.Rise(level);
    }

    private void ShowUnseenHowls()
    {
        _isPrimal = _unseenHowls.IsPrimal;
        Moon.Rise(Howls.Length - 1);
        Moon.Wane(_unseenHowls.Duration, _unseenHowls.SecondsLeft);
    }

    private void HideMoons()
    {
        _moon.Hide();
        _primalMoon.Hide();
    }
}
