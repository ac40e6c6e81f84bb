namespace Game.Match.Hosting;

/// <summary>A setting makes no sense, as its message tells whoever has made it.</summary>
public sealed class SettingException(string message, Exception? cause = null) : Exception(message, cause);
