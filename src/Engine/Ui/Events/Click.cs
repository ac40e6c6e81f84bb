using System.Numerics;

namespace Engine.Ui;

/// <summary>A click on an element, or the key press that stood for one.</summary>
/// <param name="ElementId">The instance id of the element.</param>
/// <param name="Press">The number of the press that the click has ended; 0 for a key.</param>
/// <param name="Place">The place of the release, in pixels from the lower left corner; null for a key.</param>
/// <param name="IsSwipe">Whether the pointer moved farther than in a tap.</param>
/// <param name="IsSecond">Whether it is the second one of a double click on the element.</param>
public readonly record struct Click(int ElementId, int Press, Vector2? Place, bool IsSwipe, bool IsSecond);
