namespace Engine.Ui;

/// <summary>What a template says about one bound attribute; all copies of the template share it.</summary>
/// <param name="Field">The field that follows; none for the object's activity alone.</param>
/// <param name="Pieces">Plain texts and the ways to values.</param>
/// <param name="Levels">For each piece, how far outside of the own row its source is.</param>
/// <param name="ShowsObject">The object is there only while the value is.</param>
/// <param name="Place">File and line, for messages.</param>
internal sealed record BindingPlan(ContentField? Field, BindingPiece[] Pieces, int[] Levels, bool ShowsObject, string Place)
{
    /// <summary>The type that the value must get.</summary>
    public Type Type => Field?.Type ?? typeof(bool);

    /// <summary>The value is a text put together from several pieces.</summary>
    public bool IsJoined => Pieces.Length > 1;
}
