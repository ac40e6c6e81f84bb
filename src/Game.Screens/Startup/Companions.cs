using Game.Account.Tutorials;

namespace Game.Screens.Startup;

/// <summary>Something that accompanies the player from his login until the game starts anew.</summary>
/// <remarks>It is disposed of with everything else that belongs to him.</remarks>
public interface ICompanion
{
    void Begin()
    {
    }
}

/// <summary>Shows what the makers plan for single players: popups, offers, journeys.</summary>
public interface ILiveOpsModules : ICompanion;

/// <summary>Leads players through the menus to what they can do for the first time, or have forgotten.</summary>
public interface IMenuHints : ICompanion
{
    /// <summary>The player is led where he is now, or is about to be; nothing else may call for him there.</summary>
    bool HasOngoingTutorial { get; }

    /// <summary>A tutorial has begun, or waits for its turn.</summary>
    bool IsTriggered(ConditionalTutorialType type);

    /// <summary>Lets a tutorial begin as soon as its first screen is uncovered. Without an occasion for it, nothing happens.</summary>
    void TriggerTutorial(ConditionalTutorialType type);
}

/// <summary>Measures how fluently the menus run.</summary>
public interface IPerformanceMonitors : ICompanion;

/// <summary>Stands for those companions that this game does without.</summary>
[Service<IPerformanceMonitors>(IsDefault = true)]
internal sealed class NoCompanion : IPerformanceMonitors;

/// <summary>Leads a new player through his first matches, for which he needs no server.</summary>
public interface IOnboarding
{
    /// <summary>Whether new players are led at all; else they have an account at once.</summary>
    bool IsOffered => false;

    /// <summary>Begins, or goes on where the player left it. Once he is through, the game starts anew.</summary>
    void Begin()
    {
    }
}

/// <summary>For those who know the game.</summary>
public sealed class NoOnboarding : IOnboarding;
