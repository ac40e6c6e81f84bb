namespace Game.Platform.Phases;

/// <summary>The large phases that the game can be in, several at a time.</summary>
[Flags]
public enum GameState
{
    Start = 0,
    MainMenu = 2,
    Matchmaking = 4,
    Gameplay = 8,
}

public interface IGameStateObserver
{
    /// <summary>Hears of every change, with all phases that hold now.</summary>
    void GameStateChanged(GameState state);
}

/// <summary>Knows which phases the game is in, and tells those who asked.</summary>
public sealed class GameStateObserverController
{
    private readonly List<IGameStateObserver> _observers = [];

    public GameState CurrentState { get; private set; }

    public void AddObserver(IGameStateObserver observer)
    {
        if (!_observers.Contains(observer))
            _observers.Add(observer);
    }

    public void RemoveObserver(IGameStateObserver observer) => _observers.Remove(observer);

    public void SetGameState(GameState state) => Change(CurrentState | state);
    public void UnsetGameState(GameState state) => Change(CurrentState & ~state);

    /// <summary>Forgets all phases without telling anybody.</summary>
    public void ClearGameState() => CurrentState = GameState.Start;

    private void Change(GameState state)
    {
        if (state == CurrentState)
            return;

        CurrentState = state;
        foreach (var observer in _observers)
            observer.GameStateChanged(state);
    }
}
