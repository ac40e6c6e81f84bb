using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Teams;
using Game.Platform.Collections;
using Game.Platform.Reporting;

namespace Game.Match.Simulation;

/// <remarks>Static access to the running match of this program.</remarks>
public sealed partial class GameCore
{
    /// <summary>Whether a match is set up. Outside of one, components do not register.</summary>
    public static new bool Enabled => Shared.Enabled;

    public static bool IsClient => Shared.Core is { Client: not null };

    public static bool IsServer => Shared.Core is { Server: not null };

    public static GameConfig Config => Core.GameConfig;

    public static MatchReferee? MatchReferee
    {
        get => Core.RefereeHolder.MatchReferee;
        set => Core.RefereeHolder.MatchReferee = value;
    }

    /// <summary>The referee's team manager; null before there is a referee.</summary>
    public static TeamManager? TeamManager => MatchReferee.Exists() ? MatchReferee.TeamManager : null;

    /// <summary>The random source of gameplay, for components and inputs. The contents of drops use another one.</summary>
    public static RandomSource GameRandom => Shared.Random;

    /// <summary>The tick of the game loop; 0 outside of a match.</summary>
    public static int Tick => Shared.Loop?.Tick ?? 0;

    /// <summary>The time at which the next tick can run, by the program's clock; null while no match runs.</summary>
    public static double? NextTick => Shared.Loop?.NextTick;

    public static int TickLerp => Shared.Loop?.TickLerp ?? 0;

    public static int Lerp => Shared.Loop?.Lerp ?? 0;

    public static int LatencyTicks => Shared.Loop?.LatencyTicks ?? 0;

    /// <summary>The number of times that this server was set up again for a new room.</summary>
    public static int ReinitializeCount
    {
        get => Shared.ReinitializeCount;
        set => Shared.ReinitializeCount = value;
    }

    [Dependency] private static partial SharedState Shared { get; }

    private static GameCore Core =>
        Shared.Core.Exists() ? Shared.Core : throw new InvalidOperationException("No match is set up.");

    /// <summary>Converts milliseconds to ticks, rounded up.</summary>
    public static int ToTicks(int milliseconds) => (milliseconds * GameConstants.TicksPerSecond + 999) / 1000;

    public static int ToMilliseconds(int ticks) => (ticks * 1000 + GameConstants.TicksPerSecond - 1) / GameConstants.TicksPerSecond;

    public static int ToTicksFromSeconds(float seconds) => ToTicks((int)MathF.Ceiling(seconds * 1000));

    /// <summary>Registers a component for the ticks and frames that it observes. Does nothing outside of a match.</summary>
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

    /// <summary>Called from a component's tick: pauses its ticks for a number of ticks, or until it is woken.</summary>
    public static void Rest(IGameFixedUpdateObserver component, int ticks = int.MaxValue) => Shared.Loop?.Rest(component, ticks);

    /// <summary>Called from a component's frame update: pauses its updates until a game time, or until it is woken.</summary>
    public static void RestUntil(IGameUpdateObserver component, double time) => Shared.Loop?.RestUntil(component, time);

    /// <summary>Ends the pause of a component.</summary>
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

    /// <summary>Logs the progress of loading a match.</summary>
    public static void LogSceneLoad(string message) => ObservabilityToolsWrapper.Log($"<Scene Load> {message}");

    /// <summary>Whether a loop still belongs to the running match.</summary>
    internal static bool Runs(GameLoop loop) => Shared.Enabled && Shared.Loop == loop;

    /// <summary>Reports an exception in one part of the match, so that the other parts can go on.</summary>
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
