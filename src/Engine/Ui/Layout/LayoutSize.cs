namespace Engine.Ui;

/// <summary>The room that an element wants along one axis; a negative number says nothing.</summary>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static LayoutSize None => new(-1, -1, -1);
}
