namespace Game.Match.Input;

/// <summary>Decides whether a player sends too many inputs.</summary>
public interface IInputSystemThrottler
{
    bool IsThrottled(GameInputSystem system);

    void Clear();
}
