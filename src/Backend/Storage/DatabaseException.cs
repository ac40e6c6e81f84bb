namespace Backend.Storage;

/// <summary>The server's file cannot be used.</summary>
public sealed class DatabaseException(string message, Exception? cause = null) : Exception(message, cause);
