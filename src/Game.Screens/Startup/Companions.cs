namespace Game.Screens.Startup;

/// <summary>Something that accompanies the player from his login until the game starts anew.</summary>
/// <remarks>It is disposed of with everything else that belongs to him.</remarks>
public interface ICompanion
{
    void Begin()
    {
    }
}

/// <summary>Brings what clan members say to each other.</summary>
public interface IClanChat : ICompanion;

/// <summary>Shows what the makers plan for single players: popups, offers, journeys.</summary>
public interface ILiveOpsModules : ICompanion;

/// <summary>Leads new players through the menus.</summary>
public interface IMenuHints : ICompanion;

/// <summary>Measures how fluently the menus run.</summary>
public interface IPerformanceMonitors : ICompanion
{
    /// <summary>Begins to measure a screen that is about to appear; to be disposed of once it has.</summary>
    IDisposable? Measure(string source) => null;
}

/// <summary>Stands for those companions that this game does without.</summary>
[Service<IClanChat>(IsDefault = true), Service<ILiveOpsModules>(IsDefault = true), Service<IMenuHints>(IsDefault = true), Service<IPerformanceMonitors>(IsDefault = true)]
internal sealed class NoCompanion : IClanChat, ILiveOpsModules, IMenuHints, IPerformanceMonitors;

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
