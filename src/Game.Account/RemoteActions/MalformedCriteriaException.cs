namespace Game.Account.RemoteActions;

/// <summary>Thrown for an invalid criterion.</summary>
public sealed class MalformedCriteriaException(string message) : Exception(message);
