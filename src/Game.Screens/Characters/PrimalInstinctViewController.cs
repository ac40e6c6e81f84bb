/*
 * Presents one reward: Take stores it, and the animal, title and description are derived from it,
 * so it must arrive before any of them is read.
 */
using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Characters;

/// <summary>Celebrates the awakening of an animal's primal instinct, in a scene of its own.</summary>
[Screen, Ceremony("PrimalInstinctScene")]
public sealed partial class PrimalInstinctViewController : CelebrationController<PrimalInstinctView>, IAbout<Reward>
{
    private Reward _instinct = null!;

    /// <summary>
    /// Created from the reward at the first read and then kept; a later Take does not replace it.
    /// </summary>
    [Bind] public ShownCharacter Character => field ??= new(_instinct.ReceiverChar);
    /// <summary>
    /// A reward of type "gorilla_instinct" gives the key "primal_instinct_gorilla_instinct".
    /// </summary>
    [Bind] public string Title => Localize($"primal_instinct_{_instinct.Type}");

    /// <summary>The effect of the instinct in a match.</summary>
    [Bind] public string Description => Localize($"primal_instinct_slot_equipped_{_instinct.Type}");

    protected override float Seconds => 8;
    protected override float SecondsToWatch => 4.5f;

    Type IAbout.ModelType => typeof(Reward);
    /// <summary>
    /// The cast throws if the model is an object other than a Reward.
    /// </summary>
    void IAbout.Take(object model) => _instinct = (Reward)model;

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static Reward Sample() => new() { Category = RewardCategory.PrimalInstinct, Type = "gorilla_instinct", ReceiverChar = "gorilla", Amount = 1 };
}

public sealed partial class PrimalInstinctView : CanvasView;
