namespace Game.LiveOps.Pages;

/// <summary>A piece of text that no line break may divide: a word, or a single Chinese or Japanese character.</summary>
public readonly record struct CssRectWord(string Text, bool HasSpaceBefore, bool HasSpaceAfter);
