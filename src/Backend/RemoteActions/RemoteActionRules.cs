using Backend.Hosting;
using Backend.Web;
using Game.Account.Connection;
using Protos;

namespace Backend.RemoteActions;

/// <summary>Gives players' programs the rules by which they let things happen. Whoever runs the server writes them while it runs.</summary>
internal sealed class RemoteActionRules(Visit visit) : IArrival, IHttpHandler
{
    /// <remarks>The token is the player's own, so that nobody else can ask in his name.</remarks>
    public void Complete(AuthenticatePlayerAnswer answer)
    {
        if (visit.Shared<RuleBook>().ReadSwitches() is not { } switches)
            return;

        var own = switches.DeepClone();
        own["apiToken"] = PlayerPass.Create(visit.Player.TokenHash, visit.Player.Id, PlayerPass.LiveOps);
        answer.RemoteActionsConfig = own.ToJsonString();
    }

    /// <remarks>Who hears that the service is in trouble comes back, and keeps the rules that he has. Any other refusal would keep him away for good.</remarks>
    [HttpRoute("GET", "/api/v1/bundles/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Tell(HttpCall call) =>
        visit.Shared<RuleBook>().Read() is { } rules ? HttpAnswer.Of(rules, HttpAnswer.Json) : HttpAnswer.Refuse(503, "The rules are being written.");
}
