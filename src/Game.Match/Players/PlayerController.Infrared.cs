using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <remarks>Infrared vision shows the near players, of the viewer's own team and of minions only the guards.</remarks>
public partial class PlayerController : IInfraredData
{
    private InfraredVisionDataCollector? _infraredVision;

    /// <summary>On the server, changes what the player's map shows.</summary>
    public void UpdateMinimapModifier(MiniMapModifier modifier)
    {
        if (!ServerOnly())
            return;

        MiniMapModifier = modifier;
        if (modifier.IsInfraredVisionEnabled && _infraredVision.Exists())
            _infraredVision.Setup(this);
    }

    /// <summary>On the client, what infrared vision shows now; none when that has not changed since the last question.</summary>
    public IReadOnlyList<InfraredNetworkData>? GetMinimapInfraredData() =>
        ClientOnly() && _infraredVision.Exists() ? _infraredVision.GetData() : null;

    bool IInfraredData.IsPlayer() => true;

    bool IInfraredData.IsGuard() => IsGuard;

    float IInfraredData.GetHealthPercentage() => GetComponent<HealthController>() is { } health ? health.CurrentHealthPercent : 0;

    Vector3 IInfraredData.GetPosition() => Transform.Position;

    InfraredProfile IInfraredData.GetProfile() => new(Profile?.CharacterKey ?? "", SkillCategory.None, SkillSubCategory.None, SkillRarity.None);

    uint IInfraredData.GetNetId() => NetId;

    bool IInfraredData.IsDataValid(PlayerController player)
    {
        if (Vector3.Distance(player.Transform.Position, Transform.Position) > player.MiniMapModifier.InfraredRadius)
            return false;

        return IsGuard || (!IsChild && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false));
    }

    protected override void AwakeCallback()
    {
        _infraredVision = GetComponent<InfraredVisionDataCollector>();
        _movement = GetComponent<MovementController>();
    }
}
