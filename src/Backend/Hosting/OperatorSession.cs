using Backend.Storage;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>The connection of an operator's command.</summary>
internal sealed class OperatorSession(World world) : IConversation
{
    private static readonly OperatorRoutes Routes = new();

    public Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args) =>
        world.Answer(route, transaction => Routes.Answer(route, args, new OperatorCall(transaction), transaction.Revoke));

    public void End()
    {
    }
}

/// <summary>A request from an operator. Its handler takes this as its only constructor argument.</summary>
internal sealed record OperatorCall(Transaction Transaction);

/// <summary>The routes of operators.</summary>
[Handlers] internal sealed partial class OperatorRoutes : Dispatcher<OperatorCall>;
