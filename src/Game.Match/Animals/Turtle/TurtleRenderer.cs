using System.Numerics;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The turtle drops flat, pulls everything in and is nothing but shell; in water that floats.</summary>
public sealed partial class TurtleRenderer : PosingRenderer
{
    private const float SecondsToFloat = 0.3f;

    /// <summary>How much higher a shell lies in the water than a turtle.</summary>
    [Field] private float _buoyancy = 0.3f;

    protected override string Pose => ImmunitySpecialObserver.Special;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        if (IsPosing && IsOnWater)
            Float(_buoyancy);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        base.EndSpecialAnim(properties);
        if (!IsPosing)
            Float(0);
    }

    public override void ResetState()
    {
        base.ResetState();
        CharacterModel.LocalPosition = Vector3.Zero;
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Float(float height) => CharacterModel.TweenLocalMove(height * Vector3.UnitY, SecondsToFloat);
}
