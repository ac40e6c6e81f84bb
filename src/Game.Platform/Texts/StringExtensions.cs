/*
 * Turns names into lower-case words joined by underscores, independent of the current culture.
 */
using System.Text;

namespace Game.Platform.Texts;

public static class StringExtensions
{
    /// <summary>PlayerName becomes player_name, ABC becomes a_b_c.</summary>
    public static string SnakeCase(this string s)
    {
        var snake = new StringBuilder(s.Length + 4);
        foreach (var letter in s)
        {
            // The length check leaves out the underscore before a leading capital.
            if (char.IsUpper(letter) && snake.Length > 0)
                snake.Append('_');

            snake.Append(char.ToLowerInvariant(letter));
        }

        return snake.ToString();
    }
}
