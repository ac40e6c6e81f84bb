using System.Numerics;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>A door of the tower, and what waits behind it: an animal, the guard, or anything else as a picture.</summary>
public sealed partial class ToFDoorController : Button
{
    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>From the left, from 0.</summary>
    [Field] public int Index { get; private set; }

    [Field] public SoundType OpenSoundToPlay { get; private set; }

    /// <summary>Who stands there.</summary>
    [Bind] public partial CharacterObject? Character { get; private set; }

    /// <summary>The number of the skin that he wears; below 0, his own.</summary>
    [Bind] public partial int Skin { get; private set; } = -1;

    /// <summary>What lies there, if nobody stands there.</summary>
    [Bind] public partial Reward? Prize { get; private set; }

    /// <summary>The guard stands behind it, and it stays closed.</summary>
    [Bind] public partial bool IsLocked { get; private set; }

    [Bind] public Sprite? GuardFace => Pictures.Characters.NpcObjects[0].CharIcon;

    private UITween_ActionPlayer Hinge => GetComponentInParent<TowerLand>()!.Set.Hinges[Index];

    /// <summary>The player has touched it, and somebody comes to open.</summary>
    public bool IsRattling { get; private set; }

    public void Rattle()
    {
        IsRattling = true;
        Hinge.PlayActionByName("rattle");
    }

    /// <summary>Nobody has come.</summary>
    public void Settle()
    {
        if (!IsRattling)
            return;

        IsRattling = false;
        Hinge.StopActionByName("rattle");
        Hinge.Transform.LocalEulerAngles = Vector3.Zero;
    }

    /// <summary>Opens the door.</summary>
    /// <param name="isWide">Else only so far that one sees what the player has missed.</param>
    public void Open(Reward reward, bool isWide)
    {
        Settle();
        Prize = null;
        (Character, Skin) = reward switch
        {
            { IsBomb: true } => (Pictures.Characters.NpcObjects[0], -1),
            { IsSpecificCharacter: true } => (Pictures.FindCharacter(reward.Type), 0),
            { IsSpecificSkin: true } => (Pictures.FindCharacter(reward.Type), (int)reward.Amount),
            _ => (null, -1),
        };
        if (!Character.Exists())
            Prize = reward;

        Hinge.PlayActionByName(isWide ? "open" : "openHalf");
    }

    /// <summary>Closes the door on the guard, for as long as the player is on this floor.</summary>
    public void Lock()
    {
        IsLocked = true;
        Hinge.PlayActionByName("shut");
        SoundsManager.Play(SoundType.TofDoorGuard, SceneObject);
    }

    /// <summary>Nothing is left to be seen behind the door.</summary>
    public void Clear() => (Character, Prize) = (null, null);

    /// <summary>The door is as on the next floor: closed, and nobody knows what is behind it.</summary>
    public void ResetDoor()
    {
        Clear();
        IsLocked = IsRattling = false;
        Hinge.StopActions();
        Hinge.Transform.LocalEulerAngles = Vector3.Zero;
    }
}
