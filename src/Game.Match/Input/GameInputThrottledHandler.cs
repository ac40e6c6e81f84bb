/*
 * Records a rejected input as a warning and as a count; the executor then drops the input without
 * queuing it.
 */
using Game.Match.Hosting;

namespace Game.Match.Input;

/// <summary>Logs and counts throttled inputs, which honest clients do not cause.</summary>
public sealed class GameInputThrottledHandler : IInputThrottledHandler
{
    public void HandleThrottledInputSystem(GameInputSystem system)
    {
        var type = system.GetType().Name;
        // The id is null when the player's object is gone or has no PlayerController.
        ServerLog.LogWarning(
            "Possible extreme weapons hacker detected. Player Id {playerID} | Input System Type {inputType} | Execution Tick {executionTick}.",
            system.PlayerId,
            type,
            system.ExecutionTick);
        MetricsReporters.ReportCount("gameplay.input_systems.throttled", new Dictionary<string, string> { ["type"] = type }, 1);
    }
}
