namespace Game.Match.Effects;

/// <summary>Fades something in and out at an even pace; whoever holds it shows the result.</summary>
public sealed class FadeController(float initialOpacity, float transitionDuration = 0.3f)
{
    private float _targetOpacity = initialOpacity;

    public float CurrentOpacity { get; private set; } = initialOpacity;

    public void FadeIn() => _targetOpacity = 1;

    public void FadeOut() => _targetOpacity = 0;

    public void Update(float deltaTime)
    {
        var step = deltaTime / transitionDuration;
        CurrentOpacity = Math.Clamp(_targetOpacity, CurrentOpacity - step, CurrentOpacity + step);
    }
}
