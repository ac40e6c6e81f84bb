using System.Numerics;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>A door of the tower, with the animal, the guard or the picture of another reward behind it.</summary>
public sealed partial class ToFDoorController : Button
{
    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>The position from the left, counted from 0.</summary>
    [Field] public int Index { get; private set; }

    [Field] public SoundType OpenSoundToPlay { get; private set; }

    /// <summary>The animal or guard behind the door; null if there is none.</summary>
    [Bind] public partial CharacterObject? Character { get; private set; }

    /// <summary>The number of the animal's skin; below 0 for the default one.</summary>
    [Bind] public partial int Skin { get; private set; } = -1;

    /// <summary>The reward behind the door, if it is no animal.</summary>
    [Bind] public partial Reward? Prize { get; private set; }

    /// <summary>Whether the guard is behind the door, which can no longer be opened.</summary>
    [Bind] public partial bool IsLocked { get; private set; }

    [Bind] public Sprite? GuardFace => Pictures.Characters.NpcObjects[0].CharIcon;

    private UITween_ActionPlayer Hinge => GetComponentInParent<TowerLand>()!.Set.Hinges[Index];

    /// <summary>Whether the player has tapped the door, and the server's answer is pending.</summary>
    public bool IsRattling { get; private set; }

    public void Rattle()
    {
        IsRattling = true;
        Hinge.PlayActionByName("rattle");
    }

    /// <summary>Stops the rattling: the door was opened, or the request has failed.</summary>
    public void Settle()
    {
        if (!IsRattling)
            return;

        IsRattling = false;
        Hinge.StopActionByName("rattle");
        Hinge.Transform.LocalEulerAngles = Vector3.Zero;
    }

    /// <summary>Opens the door.</summary>
    /// <param name="isWide">False opens it only a little, to show what the player has missed.</param>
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

    /// <summary>Closes the door with the guard behind it. It stays closed while the player is on this floor.</summary>
    public void Lock()
    {
        IsLocked = true;
        Hinge.PlayActionByName("shut");
        SoundsManager.Play(SoundType.TofDoorGuard, SceneObject);
    }

    /// <summary>Removes everything behind the door.</summary>
    public void Clear() => (Character, Prize) = (null, null);

    /// <summary>Resets the door for the next floor: it is closed, and nothing shows behind it.</summary>
    public void ResetDoor()
    {
        Clear();
        IsLocked = IsRattling = false;
        Hinge.StopActions();
        Hinge.Transform.LocalEulerAngles = Vector3.Zero;
    }
}
