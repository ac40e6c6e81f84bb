using Backend.Hosting;
using Game.Account.Players;
using Protos;

namespace Backend.Players;

/// <summary>Deletes accounts.</summary>
internal sealed class AccountHandler(Visit visit) : IAccounts
{
    public async Task<DefaultAnswer> ErasePlayerAccount()
    {
        foreach (var part in Parts<IErasure>.Make(visit))
            part.Erase();

        visit.Player.Erase();
        return new DefaultAnswer();
    }
}
