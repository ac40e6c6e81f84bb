using System.Numerics;
using Engine.Network;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Arena;

/// <summary>A wooden crate that gives cover. It is part of the arena or was placed by a player.</summary>
[Spawned]
[Reusable]
public sealed partial class DestructibleBoxController : BreakableBoxController, IPullable, IPickup
{
    [Sync] private partial Vector3 ForwardDir { get; set; }

    [Sync] public partial uint OwnerNetworkId { get; private set; }

    public SkillProfile? PickupSkillProfile =>
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox).GetSkillProfile(SkillRarity.None);

    protected override float SecondsInPieces => 1;

    /// <summary>On the server, sets the crate's direction and owner.</summary>
    public void Setup(Vector3 forwardDir, SceneObject? ownerPlayer)
    {
        ForwardDir = forwardDir;
        OwnerNetworkId = ownerPlayer.Exists() ? ownerPlayer.GetComponent<NetworkIdentity>()!.NetId : 0;
    }

    public void SyncWarp(Vector3 position)
    {
        if (!ServerOnly())
            return;

        Warp(position);
        if (!GameCore.IsClient)
            RpcWarp(position);
    }

    [ClientCall] public partial void RpcWarp(Vector3 position);

    /// <summary>Bushes hide the crate. Other biomes, such as lava and springs, do not affect it.</summary>
    protected override void AwakeCallback() =>
        GetComponent<BiomeController>()!.EnableBiomeAllowList(BiomeType.BushDefault, BiomeType.BushSavannah, BiomeType.BushJungle, BiomeType.BushSnow);

    protected override void StartCallback()
    {
        if (ForwardDir != Vector3.Zero)
            Transform.Rotation = Rotation.Yaw(Rotation.YawOf(ForwardDir));
    }

    private void OnRpcWarp(Vector3 position) => Warp(position);

    private void Warp(Vector3 position) => Transform.Position = position with { Y = Transform.Position.Y };
}
