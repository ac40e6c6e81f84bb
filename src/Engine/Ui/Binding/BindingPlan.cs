namespace Engine.Ui;

/// <summary>The binding of one attribute in a template; all copies of the template share it.</summary>
/// <param name="Field">The field that is set; null if only the object's activity is bound.</param>
/// <param name="Pieces">Plain texts and paths to values.</param>
/// <param name="Levels">For each piece, the number of scopes between the element's own row and the source.</param>
/// <param name="ShowsObject">Whether the object is active only while the value is true, not 0 and not empty.</param>
/// <param name="Place">File and line, for error messages.</param>
internal sealed record BindingPlan(ContentField? Field, BindingPiece[] Pieces, int[] Levels, bool ShowsObject, string Place)
{
    /// <summary>The type to which the value is converted.</summary>
    public Type Type => Field?.Type ?? typeof(bool);

    /// <summary>Whether the value is a text composed of several pieces.</summary>
    public bool IsJoined => Pieces.Length > 1;
}
