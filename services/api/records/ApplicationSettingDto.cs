/*
 * Holds one application setting as a name and text value.
 */
namespace Zell.Clankers.Services;

public sealed class ApplicationSettingDto
{
    public string? Name;
    public string? Value;
}
