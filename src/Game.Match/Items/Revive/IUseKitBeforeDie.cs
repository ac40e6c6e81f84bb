namespace Game.Match.Items;

/// <summary>Uses its player's med-kit automatically in place of taking the last hit.</summary>
public interface IUseKitBeforeDie
{
    /// <summary>The share of the med-kit's usual effect, from 0 to 1.</summary>
    float EffectivenessPercentage { get; }
}
