using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>A message that a server sends without a request. Declared as a static field in the interface of the related routes.</summary>
/// <param name="Route">The name in the protocol. A request may have the same name.</param>
public sealed record Push<T>(string Route) where T : IMessage<T>, new();
