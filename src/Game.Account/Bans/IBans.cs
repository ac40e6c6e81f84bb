using Game.Account.Routes;
using Protos;

namespace Game.Account.Bans;

/// <summary>Players' answers to notices from an operator.</summary>
[Routes("metagame.banHandler")]
public interface IBans
{
    /// <summary>Marks the notice of this kind as read, so that it is not shown again.</summary>
    Task<DefaultAnswer> ReadNotice(DefaultArgs kind);
}
