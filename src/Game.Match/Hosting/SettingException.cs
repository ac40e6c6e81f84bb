namespace Game.Match.Hosting;

/// <summary>A setting is invalid. The message is for the operator who has set it.</summary>
public sealed class SettingException(string message, Exception? cause = null) : Exception(message, cause);
