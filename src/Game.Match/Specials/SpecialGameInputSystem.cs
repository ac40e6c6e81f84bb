using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Starts the special of a character; what that is, its descendants know, and say with <see cref="StartsAttribute"/>.</summary>
/// <remarks>The use is spent when the input arrives, the special begins at the tick that the player meant.</remarks>
public abstract class SpecialGameInputSystem : SkillUseGameInputSystem<SpecialGameInput>
{
    private const float ShortestDirection = 1e-5f;

    public SpecialGameInput Special => Input;

    /// <summary>What the player has in the slot for specials.</summary>
    protected SkillProfile Skill { get; private set; } = null!;

    protected NetworkData Data => Skill.SkillData;

    /// <summary>Where the special is aimed, along the ground; the farther the stick was pushed, the longer, up to 1.</summary>
    protected Vector3 Direction => Special.MoveDir.ToVector3();

    /// <summary>The same however far the stick was pushed; zero when it was not.</summary>
    protected Vector3 UnitDirection => Direction.Length() > ShortestDirection ? Vector3.Normalize(Direction) : Vector3.Zero;

    /// <summary>A special costs a use, so that there is never too much to tell, and others would miss what they do not hear of.</summary>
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

    /// <summary>Tells, on the server, what reacts to specials; descendants then start theirs.</summary>
    public override void ExecuteLogic()
    {
        if (!IsServer || !PlayerObject.Exists())
            return;

        foreach (var observer in PlayerObject.Each<ISpecialServer>())
            observer.OnSpecialUsed(Special, Skill);
    }

    /// <summary>Tells, here, what shows and sounds the specials of the player that this one begins.</summary>
    protected void ShowSpecial(SpecialProperties properties)
    {
        foreach (var observer in PlayerObject.Each<ISpecial>())
            observer.StartSpecial(properties);
    }

    /// <summary>Lets the player look where he aimed the special, also when he does not walk; each program does so for itself.</summary>
    protected void TurnToAim()
    {
        if (PlayerObject.Exists() && UnitDirection != Vector3.Zero)
            PlayerObject.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(UnitDirection));
    }

    /// <summary>The ticks of a number of the skill that counts milliseconds, rounded up.</summary>
    protected int TicksOf(NetworkDataType milliseconds) => GameCore.ToTicks(Data.Get<short>(milliseconds));

    /// <summary>The whole ticks that fit into a number of the skill that counts milliseconds.</summary>
    protected int WholeTicksOf(NetworkDataType milliseconds) => Data.Get<short>(milliseconds) * GameConstants.TicksPerSecond / 1000;

    public override void Setup(SpecialGameInput input)
    {
        base.Setup(input);
        Skill = Inventory.GetSkillInSlot(InventorySlotType.Special)!;
    }
}
