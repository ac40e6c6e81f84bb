using Backend.Hosting;
using Backend.Web;
using Game.Account.Connection;
using Protos;

namespace Backend.RemoteActions;

/// <summary>Serves clients the rules that trigger popups and offers. Operators may edit the rules while the server runs.</summary>
internal sealed class RemoteActionRules(Visit visit) : IArrival, IHttpHandler
{
    /// <remarks>The token belongs to this player, so that nobody can ask in another player's name.</remarks>
    public void Complete(AuthenticatePlayerAnswer answer)
    {
        if (visit.Shared<RuleBook>().ReadSwitches() is not { } switches)
            return;

        var own = switches.DeepClone();
        own["apiToken"] = PlayerPass.Create(visit.Player.TokenHash, visit.Player.Id, PlayerPass.LiveOps);
        answer.RemoteActionsConfig = own.ToJsonString();
    }

    /// <remarks>Status 503 while the rules are invalid: clients then keep the rules
    /// that they have and retry. After any other error they never ask again.</remarks>
    [HttpRoute("GET", "/api/v1/bundles/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Tell(HttpCall call) =>
        visit.Shared<RuleBook>().Read() is { } rules ? HttpAnswer.Of(rules, HttpAnswer.Json) : HttpAnswer.Refuse(503, "The rules are being written.");
}
