using Backend.Hosting;
using Game.Account.Inbox;
using Protos;

namespace Backend.Players;

/// <inheritdoc cref="IMails"/>
internal sealed class MailHandler(Visit visit) : IMails, IArrival
{
    public void Complete(AuthenticatePlayerAnswer answer) => Tell();

    /// <summary>Tells the client which letters are unclaimed.</summary>
    public void Tell() => visit.Send(IMails.Known, MailRules.Describe(visit.Account));
}
