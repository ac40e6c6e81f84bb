namespace Game.Match.Input;

/// <summary>Lets every input through.</summary>
public sealed class NullInputSystemThrottler : IInputSystemThrottler
{
    public bool IsThrottled(GameInputSystem system) => false;

    public void Clear()
    {
    }
}
