using Game.Match.Abilities;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Skills whose cooldown begins when their effect on the owner ends.</summary>
public static class DynamicCooldown
{
    extension(GameInventoryController inventory)
    {
        /// <summary>The skill itself says when its cooldown begins.</summary>
        public static bool IsDynamicCooldownSkill(SkillProfile skillProfile) =>
            skillProfile.SkillData.Get<bool>(NetworkDataType.IsDynamic)
            || skillProfile.SubCategory is SkillSubCategory.Invisibility or SkillSubCategory.Immunity or SkillSubCategory.WideRange or SkillSubCategory.SlideSpecial
                or SkillSubCategory.QuickImmunity or SkillSubCategory.LowFlight or SkillSubCategory.AirPull or SkillSubCategory.Howl
                or SkillSubCategory.Mesmerize or SkillSubCategory.ChargedHorn;

        /// <summary>The ticks that a special costs which can end early: the less of it was used, the fewer.</summary>
        /// <param name="shortest">Seconds when nothing was used.</param>
        /// <param name="longest">Seconds when all was used.</param>
        /// <param name="used">The share that was used.</param>
        public static int GetTicksByUse(float shortest, float longest, float used) =>
            (int)MathF.Round(float.Lerp(shortest, longest, Math.Clamp(used, 0, 1)) * GameConstants.TicksPerSecond);

        /// <summary>Says when the special is ready again; from the server, its player hears of it.</summary>
        public void SetSpecialReady(int tick)
        {
            inventory.SetTick(InventorySlotType.Special, tick);
            if (inventory.IsServer && !GameCore.IsClient && inventory.IsConnectionReady)
                inventory.TargetRpcSetTick(inventory.Connection, InventorySlotType.Special, tick);
        }

        /// <summary>Says, at the end of a special, how many ticks later it is ready again for its player.</summary>
        public void SetSpecialReadyAfter(int ticks) =>
            inventory.SetSpecialReady(GameCore.Tick + ticks + (inventory.GetComponent<PlayerLatencyController>() is { } latency ? latency.TicksLatency : 0));

        /// <summary>The skill's effect on its owner still lasts.</summary>
        public bool IsDynamicSkillInUse(SkillProfile skillProfile)
        {
            if (!GameInventoryController.IsDynamicCooldownSkill(skillProfile))
                return false;

            if (skillProfile.HasAbilityGraph)
                return inventory.GetComponent<AbilitySystem>() is { } abilities && abilities.IsActive(skillProfile.AbilityGraphId);

            return inventory.GetComponent<IDynamicSkill>() is { } special && special.InUse();
        }
    }
}
