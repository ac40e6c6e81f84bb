namespace Game.Match.Effects;

/// <summary>Computes an opacity that fades in and out linearly. The owner applies it.</summary>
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
