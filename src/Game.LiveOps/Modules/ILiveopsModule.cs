/*
 * Lets an owner start modules without knowing their types: it subscribes to OnInitialize, calls
 * Initialize, and matches the name in the event to ModuleName.
 */
namespace Game.LiveOps.Modules;

public enum ModuleStage
{
    NotInitialized,
    Initialized,
    Error,
}

/// <summary>A module that <see cref="LiveOpsSDK"/> initializes and disposes.</summary>
public interface ILiveopsModule : IDisposable
{
    event OnLiveopsModuleInitialized? OnInitialize;

    string ModuleName { get; }

    void Initialize();
}

public delegate void OnLiveopsModuleInitialized(LiveopsModuleInitializedEventArgs args);

public sealed record LiveopsModuleInitializedEventArgs(string Name, ModuleStage Stage);
