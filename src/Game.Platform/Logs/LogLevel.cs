/*
 * Orders the levels by severity, because EngineLogger compares them as numbers with its threshold.
 */
namespace Game.Platform.Logs;

public enum LogLevel { Verbose = 0, Debug = 1, Information = 2, Warning = 3, Error = 4, Fatal = 5 }
