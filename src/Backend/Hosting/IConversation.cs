using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>Handles the requests of one connection, once it is known whether a player, a match server or an operator is calling.</summary>
internal interface IConversation
{
    Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args);

    void End();
}
