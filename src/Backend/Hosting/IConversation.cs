using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>What is talked about over one connection, by somebody of whom it is known what he is.</summary>
internal interface IConversation
{
    Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args);

    void End();
}
