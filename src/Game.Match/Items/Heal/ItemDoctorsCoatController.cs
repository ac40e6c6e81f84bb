/*
 * When a consumable heals the wearer, the server collects the teammates in sight and in range,
 * works out one percentage for them all and heals each by it. It then tells the clients, and each
 * of them picks the friendly or the enemy look of the effect for its own player. The effect is
 * sent even if nobody was there to heal.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Items;

/// <summary>Shares the effect of its wearer's med-kits with visible teammates nearby.</summary>
[ItemAttr(Effectiveness, Radius)]
public sealed partial class ItemDoctorsCoatController : BaseItemController, IHealth
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const string Effectiveness = "doctors_coat_effectiveness_percentage";
    private const string Radius = "special_heal_radius";

    /// <summary>The share that each teammate gets, by the number of teammates.</summary>
    private static readonly float[] ShareOfMany = [1, 0.75f, 0.6f, 0.5f, 0.4f];

    public void OnHealed(ChangeHealthOrigin origin)
    {
        if (IsServer && origin.IsHealConsumable())
            HealTeamPlayers(Get(Radius), Get(Effectiveness));
    }

    [ClientCall] private partial void RpcOnHealTeamPlayers();

    private void HealTeamPlayers(float radius, float percent)
    {
        var patients = GameplayHelper.GetVisibleObjectsInRange(GetComponent<VisibilityController>()!, radius, GameplayHelper.PlayerMask);
        // Removes the wearer, who already had the med-kit, and whatever is no player of the team.
        patients.RemoveAll(patient => patient == SceneObject || patient.GetComponent<PlayerController>() is not { } player || !IsTeamMate(player.NetId));
        // Children are healed as well, but they do not count here and so do not make the share
        // smaller.
        var grown = patients.Count(static patient => patient.GetComponent<PlayerController>() is { IsChild: false });
        // With an effectiveness of 0.5 and one grown teammate this is 0.5 * 100 * 0.75 * 0.5 =
        // 18.75, cut to 18. A heal modifier of 0.5 then leaves 9 percent. From four teammates on,
        // the last share, 0.4, applies.
        var share = (int)(percent * 100 * ShareOfMany[Math.Min(grown, ShareOfMany.Length - 1)] * 0.5f);
        var healed = MathF.Floor(share * GetComponent<HealthController>()!.HealModifier);
        foreach (var patient in patients.ToArray())
            patient.GetComponent<HealthController>()!.HealPercent(healed, ChangeHealthOrigin.HealItemDoctorsCoat, force: false);

        RpcOnHealTeamPlayers();
    }

    private bool IsTeamMate(uint netId) => Core.RefereeHolder.IsSameTeam(netId, NetId, strongOnly: false);

    private void OnRpcOnHealTeamPlayers()
    {
        // While the client has no started player of its own, there is no side to compare, and the
        // friendly effect is shown.
        var own = MainPlayer is { IsStarted: true } ? MainPlayer.Behaviour : null;
        var isFriend = !own.Exists() || own.NetId == NetId || IsTeamMate(own.NetId);
        SceneObject.StartEffect(isFriend ? EffectType.DoctorsCoat : EffectType.DoctorsCoatEnemy, 0, Get(Radius));
    }
}
