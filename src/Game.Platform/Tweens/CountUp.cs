using System.Globalization;
using Engine.Particles;
using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Platform.Tweens;

/// <summary>Counts from one number to another along a curve, and shows each step.</summary>
public abstract partial class CountUp : UiBehaviour
{
    private float _time;

    [Field] public double From { get; set; }
    [Field] public double To { get; set; }

    /// <summary>Takes the number that is shown when the object starts as the first number.</summary>
    [Field] public bool FromCurrent { get; set; }

    [Field] public float Duration { get; set; } = 1;
    [Field] public MinMaxCurve Curve { get; set; } = new(1, AnimationCurve.Rising);
    [Field] public bool PlayOnEnable { get; set; }

    /// <summary>Whether the next play begins at the end of this one.</summary>
    [Field] public bool KeepAddedValue { get; set; }

    [Field] public ObjectEvent OnStopEvent { get; private set; } = new();

    public bool IsPlaying { get; private set; }

    /// <summary>The number that the count has reached.</summary>
    public double Value { get; private set; }

    /// <summary>The number on show.</summary>
    protected abstract double Current { get; }

    [Handler] public void Play() => (_time, IsPlaying, Value) = (0, true, From);

    public void PlayTo(double value)
    {
        To = value;
        Play();
    }

    public void PlayAdd(double value)
    {
        KeepAddedValue = true;
        PlayTo(From + value);
    }

    /// <summary>Stops, and leaves the number on show as it is.</summary>
    [Handler] public void Stop() => IsPlaying = false;

    [Handler]
    public void StopToFinal()
    {
        IsPlaying = false;
        Show(To);
        var end = To;
        OnStopEvent.Invoke();
        if (KeepAddedValue)
            From = end;
    }

    protected abstract void Show(double value);

    protected override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void Start()
    {
        if (FromCurrent)
            From = Current;
    }

    protected override void Update()
    {
        if (!IsPlaying)
            return;

        _time += Runtime.Current.Time.Delta;
        var progress = Duration > 0 ? _time / Duration : 1;
        if (progress >= 1)
            StopToFinal();
        else
            Show(Value = double.Lerp(From, To, Math.Clamp(Curve.Evaluate(progress), 0, 1)));
    }
}

/// <summary>Counts whole numbers in a text.</summary>
public partial class UITween_Add_Currency : CountUp
{
    private string? _shown;
    private Text? _text;

    [Field] public string Prefix { get; set; } = "";
    [Field] public string Suffix { get; set; } = "";

    protected override double Current => int.TryParse(Text.Value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private Text Text => _text.Exists() ? _text : _text = GetComponentInChildren<Text>(includeInactive: true)!;

    protected override void Show(double value)
    {
        var text = Prefix + Write(value) + Suffix;
        if (text != _shown)
            Text.Value = _shown = text;
    }

    protected virtual string Write(double value) => ((long)value).ToString(CultureInfo.InvariantCulture);
}

/// <summary>Counts in a text with amounts in the format of wallets.</summary>
public sealed partial class UITween_Add_Currency_Formated : UITween_Add_Currency
{
    protected override string Write(double value) => CurrencyTexts.FormatCurrencyValues(Math.Round(value));
}

/// <summary>Fills a bar, and raises an event when the bar is full.</summary>
public sealed partial class UITween_Add_Slider : CountUp
{
    private bool _isFull;
    private Slider? _slider;

    [Field] public ObjectEvent OnFulfill { get; private set; } = new();

    protected override double Current => Slider.Value;

    private Slider Slider => _slider.Exists() ? _slider : _slider = GetComponent<Slider>()!;

    protected override void Show(double value)
    {
        Slider.Value = (float)value;
        var isFull = Slider.Value >= Slider.MaxValue;
        if (isFull && !_isFull)
            OnFulfill.Invoke();

        _isFull = isFull;
    }
}
