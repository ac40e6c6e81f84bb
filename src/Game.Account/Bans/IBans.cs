using Game.Account.Routes;
using Protos;

namespace Game.Account.Bans;

/// <summary>What players answer to the notices of an operator.</summary>
[Routes("metagame.banHandler")]
public interface IBans
{
    /// <summary>The player has read the notice of this kind, and need not see it again.</summary>
    Task<DefaultAnswer> ReadNotice(DefaultArgs kind);
}
