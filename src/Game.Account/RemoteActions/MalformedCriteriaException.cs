namespace Game.Account.RemoteActions;

/// <summary>A criterion cannot be evaluated as it is written.</summary>
public sealed class MalformedCriteriaException(string message) : Exception(message);
