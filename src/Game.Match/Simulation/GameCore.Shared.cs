using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Teams;
using Game.Platform.Collections;
using Game.Platform.Reporting;

namespace Game.Match.Simulation;

/// <remarks>What any part of a match may ask without holding the core; it answers for the program that asks.</remarks>
public sealed partial class GameCore
{
    /// <summary>A match is set up; outside of one nothing registers.</summary>
    public static new bool Enabled => Shared.Enabled;

    public static bool IsClient => Shared.Core is { Client: not null };

    public static bool IsServer => Shared.Core is { Server: not null };

    public static GameConfig Config => Core.GameConfig;

    public static MatchReferee? MatchReferee
    {
        get => Core.RefereeHolder.MatchReferee;
        set => Core.RefereeHolder.MatchReferee = value;
    }

    /// <summary>The referee's; none before there is a referee.</summary>
    public static TeamManager? TeamManager => MatchReferee.Exists() ? MatchReferee.TeamManager : null;

    /// <summary>The one random source of gameplay: components and inputs draw from it, content of drops never does.</summary>
    public static RandomSource GameRandom => Shared.Random;

    /// <summary>The loop's tick; 0 outside of a match.</summary>
    public static int Tick => Shared.Loop?.Tick ?? 0;

    /// <summary>When the next tick can run, by the program's clock; none while no match does.</summary>
    public static double? NextTick => Shared.Loop?.NextTick;

    public static int TickLerp => Shared.Loop?.TickLerp ?? 0;

    public static int Lerp => Shared.Loop?.Lerp ?? 0;

    public static int LatencyTicks => Shared.Loop?.LatencyTicks ?? 0;

    /// <summary>How often this server was set up again for a new room.</summary>
    public static int ReinitializeCount
    {
        get => Shared.ReinitializeCount;
        set => Shared.ReinitializeCount = value;
    }

    [Dependency] private static partial SharedState Shared { get; }

    private static GameCore Core =>
        Shared.Core.Exists() ? Shared.Core : throw new InvalidOperationException("No match is set up.");

    /// <summary>The ticks that a time takes, rounded up.</summary>
    public static int ToTicks(int milliseconds) => (milliseconds * GameConstants.TicksPerSecond + 999) / 1000;

    public static int ToMilliseconds(int ticks) => (ticks * 1000 + GameConstants.TicksPerSecond - 1) / GameConstants.TicksPerSecond;

    public static int ToTicksFromSeconds(float seconds) => ToTicks((int)MathF.Ceiling(seconds * 1000));

    /// <summary>Lets a component take part in whatever it is an observer of; nothing outside of a match.</summary>
    public static void AddObserver(Behaviour component)
    {
        if (!Enabled)
            return;

        if (component is IGameFixedUpdateObserver ticked)
            Core.GameLoop.AddObserver(ticked);
        if (component is IGameUpdateObserver updated)
            Core.GameLoop.AddObserver(updated);
        if (component is IGamePhysicsObserver moved)
            Core.GamePhysics.AddObserver(moved);
    }

    public static void RemoveObserver(Behaviour component)
    {
        if (!Enabled)
            return;

        if (component is IGameFixedUpdateObserver ticked)
            Core.GameLoop.RemoveObserver(ticked);
        if (component is IGameUpdateObserver updated)
            Core.GameLoop.RemoveObserver(updated);
        if (component is IGamePhysicsObserver moved)
            Core.GamePhysics.RemoveObserver(moved);
    }

    /// <summary>Lets a component whose tick runs now wait so many ticks for its next one, unless it is woken.</summary>
    public static void Rest(IGameFixedUpdateObserver component, int ticks = int.MaxValue) => Shared.Loop?.Rest(component, ticks);

    /// <summary>Lets a component whose frame runs now wait for its next one until a time of the game, unless it is woken.</summary>
    public static void RestUntil(IGameUpdateObserver component, double time) => Shared.Loop?.RestUntil(component, time);

    /// <summary>Ends a component's rest.</summary>
    public static void Wake(Behaviour component)
    {
        if (component is IGameFixedUpdateObserver ticked)
            Shared.Loop?.Wake(ticked);
        if (component is IGameUpdateObserver updated)
            Shared.Loop?.Wake(updated);
    }

    /// <summary>Ends the match, if there is one.</summary>
    public static void ShutDown()
    {
        if (Shared.Core.Exists())
            Shared.Core.Clear();
    }

    /// <summary>Leaves a trace of how far the loading of a match got.</summary>
    public static void LogSceneLoad(string message) => ObservabilityToolsWrapper.Log($"<Scene Load> {message}");

    /// <summary>Whether a loop still belongs to the running match.</summary>
    internal static bool Runs(GameLoop loop) => Shared.Enabled && Shared.Loop == loop;

    /// <summary>Reports what went wrong in one part of the match so that the others go on.</summary>
    internal static void Report(Exception exception)
    {
        ObservabilityToolsWrapper.RecordException(exception);
        Log.Exception(exception);
    }

    private sealed class SharedState
    {
        public bool Enabled { get; set; }
        public GameCore? Core { get; set; }
        public GameLoop? Loop { get; set; }
        public RandomSource Random { get; set; } = null!;
        public int ReinitializeCount { get; set; }
    }
}
