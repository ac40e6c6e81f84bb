using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>
/// Fades an animal that a skill makes invisible. Its own player still sees
/// it faintly, with a circle that shows from how near others can see it.
/// </summary>
public sealed partial class Cloak : Behaviour
{
    private const float FaintestOpacity = 0.2f;
    private const float CloakedOpacity = 0.675f;

    [Field] private InvisibilityCircleRenderer _circle = null!;

    private CharacterRenderer _character = null!;
    private Tween _fading;

    /// <summary>For the animal's own player, it first almost disappears, to show that the skill works, and then becomes more visible again.</summary>
    public void PutOn(SpecialProperties properties)
    {
        if (!properties.IsLocalPlayer)
            return;

        _fading.Kill();
        _circle.Enable(true);
        _circle.SetRadius(properties.Radius);
        var half = properties.Duration / 2;
        _fading = Tween.Sequence()
            .Append(Fade(1, FaintestOpacity, half))
            .AppendPause(half)
            .Append(Fade(FaintestOpacity, CloakedOpacity, half))
            .For(this);
    }

    public void TakeOff(SpecialProperties properties)
    {
        _fading.Kill();
        _circle.Enable(false);
        _fading = Fade(properties.IsLocalPlayer ? CloakedOpacity : 0, 1, properties.Duration).For(this);
    }

    public void Drop()
    {
        _fading.Kill();
        _circle.Enable(false);
        _character.Look.ApplyOpacity(1);
    }

    protected override void Awake()
    {
        _character = GetComponent<CharacterRenderer>()!;
        _circle.Enable(false);
    }

    private Tween Fade(float from, float to, float seconds) => Tween.Value(from, to, seconds, _character.Look.ApplyOpacity);
}
