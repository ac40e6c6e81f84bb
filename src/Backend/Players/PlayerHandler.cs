using Backend.Hosting;
using Game.Account.Players;
using Protos;

namespace Backend.Players;

/// <summary>Does what players ask of their own accounts.</summary>
internal sealed class PlayerHandler(Visit visit) : IPlayers
{
    public async Task<DefaultAnswer> ChangeName(DefaultArgs name)
    {
        NameRules.Change(visit.Account, name.Parameter, visit.Now);
        return new DefaultAnswer();
    }
}
