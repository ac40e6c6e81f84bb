using Game.Account.Tutorials;

namespace Game.Screens.Startup;

/// <summary>A service that begins with the player's login and runs until the game restarts.</summary>
/// <remarks>It is disposed of together with all services of the account.</remarks>
public interface ICompanion
{
    void Begin()
    {
    }
}

/// <summary>The live-ops modules for single players: popups, offers, journeys.</summary>
public interface ILiveOpsModules : ICompanion;

/// <summary>Tutorials in the menus, for features that the player can use for the first time or has forgotten.</summary>
public interface IMenuHints : ICompanion
{
    /// <summary>Whether a tutorial is running on the player's screen, or is about to. Nothing else may ask for attention there.</summary>
    bool HasOngoingTutorial { get; }

    /// <summary>Whether the tutorial has begun or is waiting for its turn.</summary>
    bool IsTriggered(ConditionalTutorialType type);

    /// <summary>Starts a tutorial as soon as its first screen is uncovered. Does nothing if its conditions are not met.</summary>
    void TriggerTutorial(ConditionalTutorialType type);
}

/// <summary>Measures how smoothly the menus run.</summary>
public interface IPerformanceMonitors : ICompanion;

/// <summary>Stands in for companions that are not part of this edition of the game.</summary>
[Service<IPerformanceMonitors>(IsDefault = true)]
internal sealed class NoCompanion : IPerformanceMonitors;

/// <summary>The tutorial with a new player's first matches, which run without a server.</summary>
public interface IOnboarding
{
    /// <summary>Whether new players get the tutorial. Without it they get an account at once.</summary>
    bool IsOffered => false;

    /// <summary>Starts the tutorial, or continues it where the player has left. At its end the game restarts.</summary>
    void Begin()
    {
    }
}

/// <summary>Stands in where there is no tutorial.</summary>
public sealed class NoOnboarding : IOnboarding;
