using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Starts a character's special. A derived class carries out each kind, which it names with <see cref="StartsAttribute"/>.</summary>
/// <remarks>The use is spent when the input arrives. The special begins at the tick that the player's client has set.</remarks>
public abstract class SpecialGameInputSystem : SkillUseGameInputSystem<SpecialGameInput>
{
    private const float ShortestDirection = 1e-5f;

    public SpecialGameInput Special => Input;

    /// <summary>The skill in the player's special slot.</summary>
    protected SkillProfile Skill { get; private set; } = null!;

    protected NetworkData Data => Skill.SkillData;

    /// <summary>The direction of the special on the ground. Its length is the share by which the stick was pushed, up to 1.</summary>
    protected Vector3 Direction => Special.MoveDir.ToVector3();

    /// <summary>The direction as a unit vector; zero when the stick was not pushed.</summary>
    protected Vector3 UnitDirection => Direction.Length() > ShortestDirection ? Vector3.Normalize(Direction) : Vector3.Zero;

    /// <summary>Every use is relayed. Specials are rare, as each costs a use, and other clients need all of them.</summary>
    public override bool IsRelayThrottled => false;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (Health.IsDead())
            return false;

        if (Special.SlotType == InventorySlotType.Special && Inventory.CanUseSkill(InventorySlotType.Special))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    public override void PreExecute() => Spend(InventorySlotType.Special, Special.InputTick);

    /// <summary>On the server, notifies the observers of specials. Derived classes then start theirs.</summary>
    public override void ExecuteLogic()
    {
        if (!IsServer || !PlayerObject.Exists())
            return;

        foreach (var observer in PlayerObject.Each<ISpecialServer>())
            observer.OnSpecialUsed(Special, Skill);
    }

    /// <summary>Notifies the components on this machine that show the player's specials or play their sounds.</summary>
    protected void ShowSpecial(SpecialProperties properties)
    {
        foreach (var observer in PlayerObject.Each<ISpecial>())
            observer.StartSpecial(properties);
    }

    /// <summary>Turns the player in the direction of the special, even while standing. Called on each machine.</summary>
    protected void TurnToAim()
    {
        if (PlayerObject.Exists() && UnitDirection != Vector3.Zero)
            PlayerObject.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(UnitDirection));
    }

    /// <summary>Converts a value of the skill from milliseconds to ticks, rounded up.</summary>
    protected int TicksOf(NetworkDataType milliseconds) => GameCore.ToTicks(Data.Get<short>(milliseconds));

    /// <summary>Converts a value of the skill from milliseconds to ticks, rounded down.</summary>
    protected int WholeTicksOf(NetworkDataType milliseconds) => Data.Get<short>(milliseconds) * GameConstants.TicksPerSecond / 1000;

    public override void Setup(SpecialGameInput input)
    {
        base.Setup(input);
        Skill = Inventory.GetSkillInSlot(InventorySlotType.Special)!;
    }
}
