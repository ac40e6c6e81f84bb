namespace Game.Platform.Phases;

/// <summary>The main phases of the game. Several can be active at the same time.</summary>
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
    /// <summary>Called after every change, with all active phases.</summary>
    void GameStateChanged(GameState state);
}

/// <summary>Stores the active phases, and informs observers about changes.</summary>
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

    /// <summary>Resets all phases without informing observers.</summary>
    public void ClearGameState() => CurrentState = GameState.Start;

    private void Change(GameState state)
    {
        if (state == CurrentState)
            return;

        CurrentState = state;
        foreach (var observer in _observers)
            Guard.Run(observer.GameStateChanged, state);
    }
}
